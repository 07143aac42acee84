import type { ServerResponse } from "node:http"

/** A page for a person's own browser. */
export const browserPage = (content: string): string => `<!doctype html>
<html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Sign in</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui }
  body { display: grid; gap: 12px; max-width: 320px; margin: 20vh auto }
</style>
${content}</html>`

/** The link is there for browsers that do not leave for another program by themselves. */
export const backToApp = (address: string): string => {
  const escaped = address.replaceAll("&", "&amp;")
  return browserPage(
    `<meta http-equiv="refresh" content="0; url=${escaped}"><h1>Back to the app</h1>
<a id="back" href="${escaped}">Open the app</a>`
  )
}

export function showPage(response: ServerResponse, content: string, status = 200): void {
  response
    .writeHead(status, {
      "content-type": "text/html; charset=utf-8",
      "referrer-policy": "no-referrer"
    })
    .end(content)
}

/** Schemes of the app and of its development versions. */
const appScheme = /^wendle(?:(?:dev|local)-[\w-]+)?$/

/** The app's scheme when what the app has sent is none. */
export const toAppScheme = (scheme: string | null | undefined): string =>
  scheme && appScheme.test(scheme) ? scheme : "wendle"
