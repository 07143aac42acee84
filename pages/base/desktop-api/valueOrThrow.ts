import type { CommandResult } from "#shared/desktop/rpc/index.ts"

/** Of a command that can fail. */
export async function valueOrThrow<Value>(
  answer: Promise<CommandResult<Value, unknown>>
): Promise<Value> {
  const result = await answer
  if (!result.ok) throw result.error
  return result.value
}
