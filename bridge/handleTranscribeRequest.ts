/*
 * Passes a request on for transcription and sends the outcome back on a channel of its own. An
 * error answer and a rejected call both become a result with success false, so the sending after
 * it is reached in either case.
 */
import type { DesktopApiError } from "#shared/desktop/desktop-api/index.ts"
import { RecordingChannels } from "#shared/desktop/recording/channels.ts"
import type {
  TranscriptionAnswer,
  TranscriptionResult
} from "#shared/desktop/recording/transcription.ts"

/** Has a clip transcribed for the main process. It gets one result, whatever happens. */
export async function handleTranscribeRequest(request: unknown): Promise<void> {
  const result = await transcribe(request)
  desktopShell.send(RecordingChannels.TRANSCRIBE_RESULT, result)
}

async function transcribe(request: unknown): Promise<TranscriptionResult> {
  try {
    const answer = (await desktopShell.invoke(
      RecordingChannels.TRANSCRIBE_AUDIO,
      request
    )) as TranscriptionAnswer
    if (answer.type === "error") return { success: false, error: describe(answer.error) }
    const { transcript, segments } = answer.data
    return { success: true, transcript, segments }
  } catch (error) {
    return { success: false, error: error instanceof Error ? error.message : "Unknown error" }
  }
}

/** Such as "The service is busy (503, overloaded)". */
function describe({ message, status, code }: DesktopApiError): string {
  // Only undefined is dropped, so a status of 0 would still show. With neither detail the message
  // stands alone, without empty brackets.
  const details = [status, code].filter((detail) => detail !== undefined)
  return details.length > 0 ? `${message} (${details.join(", ")})` : message
}
