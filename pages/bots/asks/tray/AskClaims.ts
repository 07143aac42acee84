import { createContext, useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { claimed, heldClaimOf, NO_CLAIMS, unheld, type Claim, type ClaimsState } from "./claims.ts"

/** Which cards of a page want their answers from its composer. */
export class AskClaims {
  #state: ClaimsState = NO_CLAIMS
  readonly #listeners = new Listeners()

  readonly subscribe = this.#listeners.subscribe
  readonly getSnapshot = (): ClaimsState => this.#state

  /** The user wants to answer this card now. */
  claim(claim: Claim): void {
    const state = claimed(this.#state, claim)
    const asideCardIds = state.asideCardIds.filter((id) => id !== claim.cardId)
    // The one that was taken up last has the composer.
    const others = state.claims.filter((known) => known !== claim)
    this.#set({ claims: [...others, claim], asideCardIds })
  }

  setAside(cardId: string): void {
    this.#set({ ...this.#state, asideCardIds: [...this.#state.asideCardIds, cardId] })
  }

  /** Unless the card has gone on to another question. */
  release(claim: Claim): void {
    if (this.#state.claims.includes(claim)) this.#set(unheld(this.#state, claim.cardId))
  }

  #set(state: ClaimsState): void {
    this.#state = state
    this.#listeners.tell()
  }
}

/** Around a card whose page has a composer that takes answers. Without it the card has fields of its own. */
export const AskClaimsContext = createContext<{
  readonly claims: AskClaims
  /** The key of its ask. */
  readonly cardId: string
} | null>(null)

/** The claim that has the composer, if its ask still waits. */
export function useHeldClaim(claims: AskClaims, waiting: ReadonlySet<string>): Claim | null {
  const { claims: all, asideCardIds } = useSyncExternalStore(claims.subscribe, claims.getSnapshot)
  return heldClaimOf({ claims: all.filter(({ cardId }) => waiting.has(cardId)), asideCardIds })
}
