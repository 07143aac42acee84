import {
  answerHarbourMarket,
  harbourMarketForbids,
  harbourMarketOrigin,
  type WebAnswer
} from "./harbourMarket.ts"

/** What a crawler hears of an address. */
export type FetchedPage =
  | WebAnswer
  | { readonly status: "unreachable" }
  | { readonly status: "forbidden" }

/** Knows one website, which is here. No other address is ever asked. */
export function fetchPage(address: string, runsScripts: boolean): FetchedPage {
  const { origin, pathname } = new URL(address)
  if (origin !== harbourMarketOrigin) return { status: "unreachable" }
  const isForbidden = harbourMarketForbids.some(
    (path) => pathname === path || pathname.startsWith(`${path}/`)
  )
  return isForbidden ? { status: "forbidden" } : answerHarbourMarket(pathname, runsScripts)
}
