/*
 * Gets the local backend, starting it if need be, and throws when there is none, so callers never
 * have to handle null.
 */
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"
import type { LocalCode } from "../local/LocalCode.ts"

/** For what only this machine does. */
export async function requireLocalCode({
  localCodeProvider
}: CodeRequestContext): Promise<LocalCode> {
  const localCode = await localCodeProvider.getOrStart()
  if (!localCode) throw localCodeUnavailable()
  return localCode
}
