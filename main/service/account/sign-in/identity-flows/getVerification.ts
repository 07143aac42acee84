import { z } from "zod"

export interface Verification {
  readonly flowId: string
  /** The address to verify, when the service names it. */
  readonly email?: string
}

/** What a login or a registration ends with. */
export const flowResult = z.object({
  session_token: z.string().nullish(),
  continue_with: z
    .array(
      z.object({
        action: z.string(),
        flow: z.object({ id: z.string(), verifiable_address: z.string().nullish() }).optional()
      })
    )
    .nullish()
})
export type FlowResult = z.infer<typeof flowResult>

/** Where the user proves the address, or null when nobody asks for that. */
export function getVerification(result: FlowResult): Verification | null {
  const next = result.continue_with?.find(({ action }) => action === "show_verification_ui")?.flow
  if (!next) return null
  const { id: flowId, verifiable_address: email } = next
  return { flowId, ...(email && { email }) }
}
