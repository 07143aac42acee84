import { createTRPCClient, httpLink, type TRPCClient } from "@trpc/client"
import type { Page } from "playwright"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { transformer } from "#shared/service/transformer.ts"

/** Asks of coding what a page of the app can ask, from within that page. */
export function codeClient(page: Page): TRPCClient<CodeRouter> {
  const fetch = async (url: unknown, init: { method?: string; body?: unknown } = {}) => {
    const request = { url: String(url), method: init.method ?? "GET", body: init.body ?? null }
    const { status, text } = await page.evaluate(async ({ url: address, ...options }) => {
      const headers = { "content-type": "application/json" }
      const response = await window.fetch(address, { ...options, headers } as RequestInit)
      return { status: response.status, text: await response.text() }
    }, request)
    return new Response(text, { status })
  }
  return createTRPCClient<CodeRouter>({
    links: [httpLink({ url: CODE_TRPC_PATH, transformer, fetch })]
  })
}
