/** A card that takes its answer from the page's composer. */
export interface Claim {
  readonly cardId: string
  readonly answer: ClaimedAnswer
}

export interface ClaimedAnswer {
  readonly question: string
  /** What was written of it before. */
  readonly text: string
  readonly onChange: (text: string) => void
  /** True once the answer was taken. */
  readonly onAnswer: (text: string) => Promise<boolean>
}

export interface ClaimsState {
  /** One for each card. */
  readonly claims: readonly Claim[]
  /** The user writes something else first. */
  readonly asideCardIds: readonly string[]
}

export const NO_CLAIMS: ClaimsState = { claims: [], asideCardIds: [] }

/** A card that was set aside comes back with another question. */
export function claimed({ claims, asideCardIds }: ClaimsState, claim: Claim): ClaimsState {
  const { cardId, answer } = claim
  const before = claims.find((known) => known.cardId === cardId)
  const isSame = before?.answer.question === answer.question
  return {
    claims: before ? claims.map((known) => (known === before ? claim : known)) : [...claims, claim],
    asideCardIds: before && !isSame ? without(asideCardIds, cardId) : asideCardIds
  }
}

/** The composer belongs to its page again. */
export const unheld = ({ claims, asideCardIds }: ClaimsState, cardId: string): ClaimsState => ({
  claims: claims.filter((claim) => claim.cardId !== cardId),
  asideCardIds: without(asideCardIds, cardId)
})

/** Whose answer the composer takes now. */
export const heldClaimOf = ({ claims, asideCardIds }: ClaimsState): Claim | null =>
  claims.findLast(({ cardId }) => !asideCardIds.includes(cardId)) ?? null

const without = (ids: readonly string[], id: string): readonly string[] =>
  ids.filter((known) => known !== id)
