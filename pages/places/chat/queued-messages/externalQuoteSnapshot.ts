/** A text that the user has marked outside of the composer. */
export interface ExternalQuote {
  readonly content: string
  readonly context?: string
}

interface QuotingPayload {
  /** The composer's own. */
  readonly quote?: string | null
  /** What was marked when the message was put into the queue. */
  readonly externalQuoteSnapshot?:
    | { readonly content: string; readonly context: string | null }
    | undefined
}

/** A message that waits keeps the quote of its moment; the user may mark something else meanwhile. */
export function snapshotExternalQuote<Payload extends QuotingPayload>(
  payload: Payload,
  externalQuote: ExternalQuote | null
): { readonly payload: Payload; readonly shouldConsumeExternalQuote: boolean } {
  if (payload.quote || payload.externalQuoteSnapshot || !externalQuote) {
    return { payload, shouldConsumeExternalQuote: false }
  }
  const { content, context = null } = externalQuote
  return {
    payload: { ...payload, externalQuoteSnapshot: { content, context } },
    shouldConsumeExternalQuote: true
  }
}

/** For a message that is written anew while it waits. */
export function preserveQueuedExternalQuoteSnapshot<Payload extends QuotingPayload>({
  nextPayload,
  previousPayload
}: {
  readonly nextPayload: Payload
  readonly previousPayload: QuotingPayload
}): Payload {
  const { externalQuoteSnapshot } = previousPayload
  const keepsItsOwn = nextPayload.quote || "externalQuoteSnapshot" in nextPayload
  return keepsItsOwn || !externalQuoteSnapshot
    ? nextPayload
    : { ...nextPayload, externalQuoteSnapshot }
}
