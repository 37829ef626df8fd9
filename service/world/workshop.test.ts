/*
 * Opens the workshop on a real database, first broken off and then twice in full, and compares
 * what the tables hold.
 */
import { expect, it } from 'vitest'
import { db, row } from '../database'
import { openWorkshop } from './workshop'

function count() {
  const { works, likes } = row<{ works: number; likes: number }>('select count(*) as works, sum(likes) as likes from works')!
  return [works, likes]
}

it('finds no half of a workshop after a first start that was cut short', () => {
  // Likes are written after a script's roles and edition, so the abort comes when there is already
  // something to undo.
  db.exec("create temp trigger breaks before insert on opinions begin select raise(abort, 'The disk is full'); end")
  expect(openWorkshop).toThrow('full')
  db.exec('drop trigger breaks')
  openWorkshop()
  const whole = count()
  expect(whole.every((number) => number! > 10)).toBe(true)
  openWorkshop()
  expect(count()).toEqual(whole)
})
