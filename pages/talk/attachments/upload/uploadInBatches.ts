export interface BatchOptions<Attachment, Upload> {
  readonly attachments: readonly Attachment[]
  readonly maxBatchSize: number
  readonly upload: (batch: readonly Attachment[]) => Promise<readonly Upload[]>
  /** Whether one file of a batch is to blame: the others then get through without it. */
  readonly isFileRejection: (error: unknown) => boolean
}

export interface BatchResult<Attachment, Upload> {
  readonly uploads: readonly Upload[]
  readonly failures: readonly { readonly attachment: Attachment; readonly error: unknown }[]
}

/** One batch after another. Throws only when nothing at all was uploaded. */
export async function uploadInBatches<Attachment, Upload>({
  attachments,
  maxBatchSize,
  upload,
  isFileRejection
}: BatchOptions<Attachment, Upload>): Promise<BatchResult<Attachment, Upload>> {
  const uploads: Upload[] = []
  const failures: { attachment: Attachment; error: unknown }[] = []
  const send = async (batch: readonly Attachment[]): Promise<void> => {
    try {
      uploads.push(...(await upload(batch)))
    } catch (error) {
      if (batch.length === 1 || !isFileRejection(error)) {
        failures.push(...batch.map((attachment) => ({ attachment, error })))
        return
      }
      // In order, as the service takes them.
      for (const attachment of batch) await send([attachment])
    }
  }
  for (let start = 0; start < attachments.length; start += maxBatchSize) {
    await send(attachments.slice(start, start + maxBatchSize))
  }
  const [first] = failures
  if (uploads.length === 0 && first) throw first.error
  return { uploads, failures }
}
