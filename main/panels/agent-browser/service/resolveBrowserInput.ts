import { isLocalAddress, isWebUrl } from "#shared/desktop/links/index.ts"

/** What somebody means who types into the address field. */
export type ResolvedBrowserInput =
  | { readonly kind: "navigate"; readonly url: string }
  | { readonly kind: "search"; readonly query: string }
  | { readonly kind: "invalid"; readonly message: RefusedInput }

/** As the assistant reads it. People read the same in their language. */
export type RefusedInput =
  | "Enter a URL or search term"
  | "Enter a valid URL or search term"
  | "Only HTTP and HTTPS URLs are supported"

/** "site:a.test" and "todo: milk" are searched for, so a bare word with a colon is no scheme. */
const EXPLICIT_SCHEME =
  /^(?:[a-z][a-z\d+.-]*:\/\/|(?:https?|about|blob|data|file|javascript|mailto|tel|view-source):)/i
const PORT_AND_REST = String.raw`:\d{2,5}(?:[/?#]|$)`
const DOTTED_HOST_WITH_PORT = new RegExp(
  String.raw`^[a-z][a-z\d-]*(?:\.[a-z\d-]+)+${PORT_AND_REST}`,
  "i"
)
const LABEL = String.raw`[\p{L}\p{N}](?:[\p{L}\p{N}_-]*[\p{L}\p{N}])?`
/** A last label with a digit is a number, as in "3.14", but for names such as "xn--p1ai". */
const DOMAIN = String.raw`(?:${LABEL}\.)+(?:\p{L}{2,}|xn--[a-z\d-]+)\.?`
const ADDRESS = new RegExp(
  String.raw`^(?:(?:${DOMAIN}|\d{1,3}(?:\.\d{1,3}){3}|\[[\da-f:.]+\])(?::\d{1,5})?(?:[/?#]|$)|\p{L}[\p{L}\p{N}_-]*${PORT_AND_REST})`,
  "iu"
)

export function resolveBrowserInput(input: string): ResolvedBrowserInput {
  const text = input.trim()
  if (!text) return { kind: "invalid", message: "Enter a URL or search term" }
  const isOneWord = !/\s/.test(text)
  if (isOneWord && isLocalAddress(typedHost(text))) return normalizeExplicitUrl(`http://${text}`)
  if (isOneWord && hasDottedSchemeLikeHost(text)) return normalizeExplicitUrl(`https://${text}`)
  if (EXPLICIT_SCHEME.test(text)) return normalizeExplicitUrl(text)
  if (isOneWord && looksLikeAddress(text)) return normalizeExplicitUrl(`https://${text}`)
  return { kind: "search", query: text }
}

export function normalizeExplicitUrl(
  text: string
): Exclude<ResolvedBrowserInput, { readonly kind: "search" }> {
  const url = URL.parse(text)
  if (!url) return { kind: "invalid", message: "Enter a valid URL or search term" }
  return isWebUrl(url)
    ? { kind: "navigate", url: url.href }
    : { kind: "invalid", message: "Only HTTP and HTTPS URLs are supported" }
}

/** As it was typed: a parser would read the number 10 as an address of this machine. */
const typedHost = (text: string): string =>
  /^(?:\[[^\]]*\]|[^:/?#@]*)(?=:\d*(?:[/?#]|$)|[/?#]|$)/.exec(text)?.[0] ?? ""

/** A parser would take "a.test:8080" for something with the scheme "a.test". */
const hasDottedSchemeLikeHost = (text: string): boolean => DOTTED_HOST_WITH_PORT.test(text)

const looksLikeAddress = (text: string): boolean => ADDRESS.test(text)
