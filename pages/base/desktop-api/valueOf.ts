import type { CommandResult } from "#shared/desktop/rpc/index.ts"

/** Of a command that declares no failure. */
export async function valueOf<Value>(answer: Promise<CommandResult<Value, never>>): Promise<Value> {
  const result = await answer
  return result.ok ? result.value : result.error
}
