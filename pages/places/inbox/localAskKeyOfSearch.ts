import { localAskKey } from "../../parts/inbox/index.ts"

/** The ask that a link such as `/code/inbox?session=…&ask=…` opens. */
export function localAskKeyOfSearch(search: string): string | null {
  const params = new URLSearchParams(search)
  const session = params.get("session")
  const ask = params.get("ask")
  return session && ask ? localAskKey(session, ask) : null
}
