/*
 * Loads every endpoint table from the folder and checks rules that hold across them, so a new
 * table is covered without being named here.
 */
import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import type { Endpoint } from './endpoint'
import { user } from './endpoints/user'

type Table = Record<string, Endpoint<never, unknown>>

const names = readdirSync(new URL('./endpoints/', import.meta.url))
  .map((file) => file.replace('.ts', ''))
  .filter((name) => name !== 'index')
const modules: Record<string, Table | string>[] = await Promise.all(names.map((name) => import(`./endpoints/${name}.ts`)))
/**
 * Exports that are plain text hold no operations and are passed over.
 */
const all = modules.flatMap((module) => Object.values(module)).flatMap((table) => (typeof table === 'string' ? [] : Object.values(table)))
/**
 * Drops the leading slash, so `/u/Signin` and `u/Signin` count as one address.
 */
const address = ({ path }: Endpoint<never, unknown>) => path.replace(/^\//, '')

test('an address is spelt one way, as the servers tell capitals apart', () => {
  const paths = [...new Set(all.map(address))]
  expect(paths.filter((path) => paths.some((other) => other !== path && other.toLowerCase() === path.toLowerCase()))).toEqual([])
})

test('the IM host answers what stands under api/v1, and nothing else', () => {
  expect(all.filter(({ host, path }) => (host === 'im') !== path.startsWith('api/v1/'))).toEqual([])
})

test('operations of an account that share an address differ in what they always send', () => {
  // Without `fixed` this ends in `undefined`, so two such operations at one address give the same
  // text and the set comes out smaller.
  const told = Object.values(user).map((operation) => `${address(operation)} ${JSON.stringify(operation.fixed)}`)
  expect(new Set(told).size).toBe(told.length)
})
