import {
  getAtPath,
  getKey,
  hasKey,
  isContainer,
  isList,
  readPointer,
  type Container
} from "./pointer.ts"

/** A patch asks for a place or a value that the state does not have. */
export class JsonPatchError extends Error {
  override readonly name = "JsonPatchError"
}

type Editable = Record<string, unknown> | unknown[]

/**
 * What a state becomes under several changes. The given state stays as it is: what lies on the way to a
 * change is copied, once for all changes, and the rest is shared.
 */
export class StateDraft {
  #state: unknown
  /** The copies, which nobody else has yet. */
  #own = new WeakSet<object>()

  constructor(state: unknown) {
    this.#state = state
  }

  get state(): unknown {
    return this.#state
  }

  get(path: string): unknown {
    return getAtPath(path, this.#state)
  }

  add(path: string, value: unknown): void {
    if (readPointer(path)?.length === 0) {
      this.#state = value
      return
    }
    const [container, key] = this.#open(path)
    if (!isList(container)) {
      setKey(container, key, value)
      return
    }
    const { length } = container
    if (key !== "-" && key !== String(length) && !hasKey(container, key)) throw missing(path)
    container.splice(key === "-" ? length : Number(key), 0, value)
  }

  replace(path: string, value: unknown): void {
    const [container, key] = this.#open(path)
    if (!hasKey(container, key)) throw missing(path)
    setKey(container, key, value)
  }

  remove(path: string): void {
    const [container, key] = this.#open(path)
    if (!hasKey(container, key)) throw missing(path)
    if (isList(container)) container.splice(Number(key), 1)
    else delete container[key]
  }

  copy(from: string, path: string): void {
    const value = this.#take(from)
    // Both places have it now, and a change of one must not reach the other.
    this.#own = new WeakSet()
    this.add(path, value)
  }

  move(from: string, path: string): void {
    if (path.startsWith(`${from}/`)) throw new JsonPatchError(`"${from}" cannot go into itself`)
    const value = this.#take(from)
    this.remove(from)
    this.add(path, value)
  }

  #take(path: string): unknown {
    const value = this.get(path)
    if (value === undefined) throw missing(path)
    return value
  }

  /** The container of a place, ready for a change, and the place's key in it. */
  #open(path: string): readonly [Editable, string] {
    const keys = readPointer(path) ?? []
    const last = keys.at(-1)
    if (last === undefined || !isContainer(this.#state)) throw missing(path)
    let container = this.#toOwn(this.#state)
    this.#state = container
    for (const key of keys.slice(0, -1)) {
      const inner = getKey(container, key)
      if (!isContainer(inner)) throw missing(path)
      const own = this.#toOwn(inner)
      if (own !== inner) setKey(container, key, own)
      container = own
    }
    return [container, last]
  }

  #toOwn(container: Container): Editable {
    if (this.#own.has(container)) return container as Editable
    const copy = isList(container) ? [...container] : { ...container }
    this.#own.add(copy)
    return copy
  }
}

function setKey(container: Editable, key: string, value: unknown): void {
  // An assignment would let the key "__proto__" through to the prototype.
  if (key !== "__proto__") Reflect.set(container, key, value)
  else Object.defineProperty(container, key, { value, ...ownProperty })
}

const ownProperty = { enumerable: true, writable: true, configurable: true }

function missing(path: string): JsonPatchError {
  return new JsonPatchError(`The state has nothing at "${path}"`)
}
