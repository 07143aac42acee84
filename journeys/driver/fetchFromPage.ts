import type { Page } from "playwright"

/** For clients of the service: asks from within a page of the app, with what that page may ask. */
export const fetchFromPage =
  (page: Page) =>
  async (url: unknown, init: { method?: string; body?: unknown } = {}): Promise<Response> => {
    const request = { url: String(url), method: init.method ?? "GET", body: init.body ?? null }
    const { status, text } = await page.evaluate(async ({ url: address, ...options }) => {
      const headers = { "content-type": "application/json" }
      const response = await window.fetch(address, { ...options, headers } as RequestInit)
      return { status: response.status, text: await response.text() }
    }, request)
    return new Response(text, { status })
  }
