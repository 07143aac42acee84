import { open } from "node:fs/promises"
import { getLogger } from "../../../base/telemetry/index.ts"

/** Only the user may read what they attach. */
const ATTACHMENT_FILE_MODE = 0o600

const logger = getLogger("CodeAttachments")

export type UploadOutcome = "stored" | "too_large" | "size_mismatch" | "write_failed"

/** Takes no byte more than was announced, and no faster than the disk. */
export async function streamToFile(
  body: AsyncIterable<Uint8Array>,
  path: string,
  expectedBytes: number
): Promise<UploadOutcome> {
  try {
    await using file = await open(path, "w", ATTACHMENT_FILE_MODE)
    let received = 0
    for await (const chunk of body) {
      received += chunk.byteLength
      if (received > expectedBytes) return "too_large"
      await file.writeFile(chunk)
    }
    if (received < expectedBytes) return "size_mismatch"
    await file.sync()
    return "stored"
  } catch (error) {
    logger.error("Failed to stream attachment bytes", { error })
    return "write_failed"
  }
}
