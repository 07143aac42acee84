import type { BackgroundOutputPage } from "#shared/desktop/agent-runtime/sideWork.ts"
import {
  BackgroundProcessOutputSchema,
  type BackgroundProcessOutput
} from "#shared/service/code/sideWork.ts"

/** The bytes as they were printed: a page may begin or end in the middle of a letter. */
export function backgroundProcessOutputFromAppServer(
  output: BackgroundOutputPage
): BackgroundProcessOutput {
  if (output.availability === "unavailable") {
    return { availability: "unavailable", processId: output.processId }
  }
  const { outputBase64, ...page } = output
  return BackgroundProcessOutputSchema.parse({
    ...page,
    bytes: new Uint8Array(Buffer.from(outputBase64, "base64"))
  })
}
