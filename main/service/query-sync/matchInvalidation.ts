import type { Invalidation, SyncedKey } from "#shared/desktop/query-sync/rpc.ts"
import { getKey, isContainer } from "#shared/helpers/state-patch/pointer.ts"
import { transformer } from "#shared/service/transformer.ts"

/**
 * Tells which queries are meant, by the rules of the windows' query cache, so that both sides clear the
 * same ones.
 */
export function matchInvalidation({
  path,
  type,
  input
}: Invalidation): (key: SyncedKey) => boolean {
  const part: unknown = input !== null && transformer.parse(input)
  return (key) => {
    const segments = key.path.split(".")
    return (
      path.every((segment, place) => segment === segments[place]) &&
      (type === null || type === key.type) &&
      (input === null || holds(transformer.parse(key.input), part))
    )
  }
}

/** Whether a value has all that the part names; it may have more. */
function holds(value: unknown, part: unknown): boolean {
  if (Object.is(value, part)) return true
  if (!isContainer(value) || !isContainer(part)) return false
  return Object.entries(part).every(([name, expected]) => holds(getKey(value, name), expected))
}
