import type { NativeResource } from "./NativeAddon.ts"

export interface NativeScope {
  /** Closes the resource with the scope. */
  readonly own: <Resource extends NativeResource>(resource: Resource) => Resource
}

/** What was opened last is closed first, however the work ends. Its own failure counts before one to close. */
export async function withNativeScope<Value>(
  run: (scope: NativeScope) => Value | Promise<Value>
): Promise<Value> {
  const { scope, close } = openNativeScope()
  let value: Value
  try {
    value = await run(scope)
  } catch (error) {
    closeQuietly(close)
    throw error
  }
  close()
  return value
}

/** The same for work that can't wait. */
export function withNativeScopeSync<Value>(run: (scope: NativeScope) => Value): Value {
  const { scope, close } = openNativeScope()
  let value: Value
  try {
    value = run(scope)
  } catch (error) {
    closeQuietly(close)
    throw error
  }
  close()
  return value
}

/** Closes all, and tells of every one that would not. */
export function closeAll(resources: readonly NativeResource[], message: string): void {
  const errors: unknown[] = []
  for (const resource of resources) {
    try {
      resource.close()
    } catch (error) {
      errors.push(error)
    }
  }
  if (errors.length > 0) throw new AggregateError(errors, message)
}

function openNativeScope() {
  const owned: NativeResource[] = []
  const scope: NativeScope = {
    own(resource) {
      owned.push(resource)
      return resource
    }
  }
  const close = () =>
    closeAll(owned.splice(0).toReversed(), "Windows native resource cleanup failed")
  return { scope, close }
}

function closeQuietly(close: () => void): void {
  try {
    close()
  } catch {
    // The work's own failure says more.
  }
}
