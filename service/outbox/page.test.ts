import { expect, it } from 'vitest'
import { isFromHere } from './page'

const from = (remoteAddress: string, headers: Record<string, string> = {}) =>
  isFromHere({ socket: { remoteAddress }, headers: { host: 'localhost:5280', ...headers } } as never)

it('opens on this machine alone', () => {
  expect(from('127.0.0.1')).toBe(true)
  expect(from('::ffff:127.0.0.1', { host: '127.0.0.1:5280' })).toBe(true)
  expect(from('::1', { host: '[::1]:5280' })).toBe(true)
  expect(from('192.168.1.7')).toBe(false)
  expect(from('127.0.0.1', { 'x-forwarded-for': '192.168.1.7' })).toBe(false)
  expect(from('127.0.0.1', { host: 'somewhere.example' })).toBe(false)
})
