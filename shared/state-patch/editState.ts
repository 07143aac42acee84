/*
 * Edits nested state at a pointer without mutating it. Adding below the root, replacing and
 * removing go through `changeAt`, which walks down to the container of the last key, lets a
 * callback make a changed copy, and rebuilds each container above it on the way back. A place that
 * the walk or the callback cannot find ends in a `JsonPatchError`.
 */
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

// Each gives another state, which shares with the given one all that lies beside the way to the
// changed place.

export function addAt(state: unknown, path: string, value: unknown): unknown {
  // An empty pointer names the whole state. `changeAt` cannot serve it, as it needs a last key.
  if (readPointer(path)?.length === 0) return value
  return changeAt(state, path, (container, key) => {
    if (!isList(container)) return { ...container, [key]: value }
    const { length } = container
    // With three items, "3" and "-" both append; at an existing key the new value pushes that item
    // back by one.
    if (key !== "-" && key !== String(length) && !hasKey(container, key)) throw missing(path)
    return container.toSpliced(key === "-" ? length : Number(key), 0, value)
  })
}

export function replaceAt(state: unknown, path: string, value: unknown): unknown {
  return changeAt(state, path, (container, key) => {
    if (!hasKey(container, key)) throw missing(path)
    return withValue(container, key, value)
  })
}

export function removeAt(state: unknown, path: string): unknown {
  return changeAt(state, path, (container, key) => {
    if (!hasKey(container, key)) throw missing(path)
    if (isList(container)) return container.toSpliced(Number(key), 1)
    return Object.fromEntries(Object.entries(container).filter(([other]) => other !== key))
  })
}

export function takeAt(state: unknown, path: string): unknown {
  const value = getAtPath(path, state)
  if (value === undefined) throw missing(path)
  return value
}

function changeAt(
  state: unknown,
  path: string,
  change: (container: Container, key: string) => Container
): unknown {
  // Without any keys, `changeBelow` finds none at depth 0 and throws.
  const keys = readPointer(path) ?? []
  const last = keys.length - 1
  const changeBelow = (value: unknown, depth: number): Container => {
    const key = keys[depth]
    if (key === undefined || !isContainer(value)) throw missing(path)
    // Whether the last key must exist is left to the callback, since `addAt` may create it.
    if (depth === last) return change(value, key)
    if (!hasKey(value, key)) throw missing(path)
    return withValue(value, key, changeBelow(getKey(value, key), depth + 1))
  }
  return changeBelow(state, 0)
}

function withValue(container: Container, key: string, value: unknown): Container {
  return isList(container) ? container.with(Number(key), value) : { ...container, [key]: value }
}

function missing(path: string): JsonPatchError {
  return new JsonPatchError(`The state has nothing at "${path}"`)
}
