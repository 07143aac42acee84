/** Why somebody dislikes an answer, and how early the reason is offered. */
interface ReactionDetail {
  readonly reaction: string
  readonly rank: number
}

/** Offered when the answer has something, and when it has not. */
interface ConditionalDetails {
  readonly with: readonly ReactionDetail[]
  readonly without: readonly ReactionDetail[]
}

export const MessageReactionsConfig = {
  common: [
    { reaction: "incorrect", rank: 10 },
    { reaction: "incomplete", rank: 20 },
    { reaction: "instructions_ignored", rank: 30 },
    { reaction: "too_long", rank: 60 },
    { reaction: "tone", rank: 70 },
    { reaction: "other", rank: 100 }
  ],
  code: { with: [{ reaction: "code_does_not_work", rank: 5 }], without: [] },
  imagegen: {
    with: [{ reaction: "image_not_as_described", rank: 5 }],
    without: [{ reaction: "image_missing", rank: 40 }]
  },
  websearch: {
    with: [{ reaction: "sources_not_reliable", rank: 15 }],
    without: [{ reaction: "should_have_searched", rank: 50 }]
  }
} as const satisfies {
  readonly common: readonly ReactionDetail[]
  readonly code: ConditionalDetails
  readonly imagegen: ConditionalDetails
  readonly websearch: ConditionalDetails
}

interface Reply {
  readonly hasCode: boolean
  readonly hasImage: boolean
  readonly hasWebsearch: boolean
  /** What the request had switched on. */
  readonly enabledFeatures?: readonly string[] | undefined
}

/** The reasons to offer for a reply, in their order. */
export function getAvailableReactionDetails({
  hasCode,
  hasImage,
  hasWebsearch,
  enabledFeatures = []
}: Reply): readonly string[] {
  const { common, code, imagegen, websearch } = MessageReactionsConfig
  // Nobody misses what was switched off.
  const missing = (details: ConditionalDetails, feature: string) =>
    enabledFeatures.includes(feature) ? details.without : []
  const details: readonly ReactionDetail[] = [
    ...common,
    ...(hasCode ? code.with : code.without),
    ...(hasImage ? imagegen.with : missing(imagegen, "image_generation")),
    ...(hasWebsearch ? websearch.with : missing(websearch, "web_search"))
  ]
  return details.toSorted((a, b) => a.rank - b.rank).map(({ reaction }) => reaction)
}
