import { Effect } from "effect"
import type { App } from "#desktop-shell"
import { PagePrintingRpcs } from "#shared/desktop/page-printing/rpc.ts"
import { answerPageFile, type PageFiles } from "../shell/index.ts"

/** What is printed runs nothing, and asks nobody but us. */
const policy =
  "default-src 'none'; style-src 'self' 'unsafe-inline'; font-src 'self' data:; img-src 'self' data:"

export const pagePrintingRpcs = (app: Pick<App, "printPage">, files: PageFiles) => {
  const cancellations = new Map<string, AbortController>()
  const print = async (html: string, cancelled: AbortSignal): Promise<string | null> => {
    const answer = async ({ url }: Request) =>
      new URL(url).pathname === "/"
        ? toPage(html)
        : ((await answerPageFile(url, files)) ?? new Response("Not found", { status: 404 }))
    try {
      return await app.printPage(answer, cancelled)
    } catch (error) {
      if (cancelled.aborted) return null
      throw error
    }
  }
  return PagePrintingRpcs.toLayer({
    "pagePrinting.printToPdf": ({ id, html }) =>
      Effect.acquireUseRelease(
        Effect.sync(() => {
          const cancellation = new AbortController()
          cancellations.set(id, cancellation)
          return cancellation
        }),
        (cancellation) =>
          // The page may go before its text is printed.
          Effect.promise((signal) => print(html, AbortSignal.any([signal, cancellation.signal]))),
        () => Effect.sync(() => cancellations.delete(id))
      ),
    "pagePrinting.cancel": ({ id }) => Effect.sync(() => cancellations.get(id)?.abort())
  })
}

const toPage = (html: string): Response =>
  new Response(html, {
    headers: {
      "content-type": "text/html; charset=utf-8",
      "content-security-policy": policy,
      "cache-control": "no-store"
    }
  })
