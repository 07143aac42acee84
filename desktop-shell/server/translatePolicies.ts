/**
 * Rewrites the content security policies in an answer's headers and, for HTML pages on request, in
 * their meta tags. An answer with nothing to translate is returned as it came.
 */
const policyHeaders = ["content-security-policy", "content-security-policy-report-only"]
/**
 * Matches only the text between the quotes, so the tag around it stays.
 */
const policyInPage = /(?<=<meta http-equiv="Content-Security-Policy" content=")[^"]*/gi

/** Gives an answer's policies in the browser's terms; those inside the page only where `isPage`. */
export async function translatePolicies(
  response: Response,
  isPage: boolean,
  translate: (policy: string) => string
): Promise<Response> {
  const isMarkup = response.headers.get("content-type")?.startsWith("text/html") ?? false
  const found = policyHeaders.filter((name) => response.headers.has(name))
  if (found.length === 0 && !(isPage && isMarkup)) return response
  const headers = new Headers(response.headers)
  for (const name of found) headers.set(name, translate(headers.get(name) ?? ""))
  // Here the body streams on; only markup has to be read whole.
  if (!isPage || !isMarkup)
    return new Response(response.body, { ...responseInit(response), headers })
  const markup = (await response.text()).replaceAll(policyInPage, translate)
  // Translation can change the length.
  headers.delete("content-length")
  return new Response(markup, { ...responseInit(response), headers })
}

function responseInit({ status, statusText }: Response): ResponseInit {
  return { status, statusText }
}
