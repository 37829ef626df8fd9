import { resolve } from 'node:path'
import { settings } from '../settings'
import { giveUp } from '../trouble'
import { backUp } from './backup'

/** `npm run backup`, with the folder for the copies if they are to lie elsewhere. */
try {
  const copy = backUp(settings.data, resolve(process.argv[2] ?? 'backups'))
  console.log(`\n  Backed up to ${copy}\n  It is a data folder like any other: DATA=${copy} starts Quelmora with it.\n`)
} catch (error) {
  giveUp(`No back-up was made: ${(error as Error).message}.`)
}
