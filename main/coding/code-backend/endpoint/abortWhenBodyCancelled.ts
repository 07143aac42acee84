/** Passes the body through, and tells `bodyCancelled` when its reader has gone. */
export function abortWhenBodyCancelled(
  response: Response,
  bodyCancelled: AbortController
): Response {
  // Without a body, as with status 204, there is no reader to lose, and the same response goes
  // back.
  if (!response.body) return response
  const reader = response.body.getReader()
  const body = new ReadableStream<Uint8Array>({
    async pull(controller) {
      const { done, value } = await reader.read()
      if (done) controller.close()
      else controller.enqueue(value)
    },
    async cancel(reason) {
      // This comes before the wait below, so work that follows the signal stops even when
      // cancelling the source is slow or fails.
      bodyCancelled.abort(reason)
      await reader.cancel(reason)
    }
  })
  const { status, statusText, headers } = response
  return new Response(body, { status, statusText, headers })
}
