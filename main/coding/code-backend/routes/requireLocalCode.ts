import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { LocalCode } from "./LocalCode.ts"
import { localCodeUnavailable } from "./refusals.ts"

/** For what only this machine does. */
export async function requireLocalCode({
  localCodeProvider
}: CodeRequestContext): Promise<LocalCode> {
  const localCode = await localCodeProvider.getOrStart()
  if (!localCode) throw localCodeUnavailable()
  return localCode
}
