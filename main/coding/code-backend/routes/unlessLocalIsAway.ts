import { TRPCError } from "@trpc/server"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import { localCodeUnavailable } from "../errors/refusals.ts"

/** While this machine can't say what it has, what the cloud does not find may be here. */
export async function unlessLocalIsAway<Answer>(
  { localCodeProvider }: CodeRequestContext,
  askCloud: () => Promise<Answer>
): Promise<Answer> {
  try {
    return await askCloud()
  } catch (error) {
    const isMissing = error instanceof TRPCError && error.code === "NOT_FOUND"
    if (!isMissing || localCodeProvider.getRunningBackend()) throw error
    throw (await localCodeProvider.canOfferLocalHost()) ? localCodeUnavailable() : error
  }
}
