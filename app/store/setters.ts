const capital = (name: string) => name[0]!.toUpperCase() + name.slice(1)

type Setters<State, Key extends keyof State & string> = { [K in Key as `set${Capitalize<K>}`]: (value: State[K]) => void }

/** Actions that only set the field of their name: `setters<State>()('inGame')` is `{ setInGame(value) }`. */
export const setters =
  <State extends object>() =>
  <Key extends keyof State & string>(...keys: Key[]): Setters<State, Key> => {
    const actions = keys.map((key) => [
      `set${capital(key)}`,
      function (this: State, value: State[Key]) {
        this[key] = value
      },
    ])
    return Object.fromEntries(actions)
  }

type Lists<State> = { [K in keyof State]: State[K] extends unknown[] ? K : never }[keyof State] & string
type Queues<State, Key extends Lists<State>> = {
  [K in Key as `push${Capitalize<K>}`]: (item: State[K] extends (infer Item)[] ? Item : never) => void
} & { [K in Key as `shift${Capitalize<K>}`]: () => void }

/** Actions of lists that wait for their turn: `queues<State>()('waitGiftList')` adds at the end and drops the first. */
export const queues =
  <State extends object>() =>
  <Key extends Lists<State>>(...keys: Key[]): Queues<State, Key> => {
    const actions = keys.flatMap((key) => [
      [
        `push${capital(key)}`,
        function (this: Record<Key, unknown[]>, item: unknown) {
          this[key].push(item)
        },
      ],
      [
        `shift${capital(key)}`,
        function (this: Record<Key, unknown[]>) {
          this[key].shift()
        },
      ],
    ])
    return Object.fromEntries(actions)
  }
