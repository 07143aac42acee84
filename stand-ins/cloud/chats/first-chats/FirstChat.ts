/** A chat that a person has from the beginning. */
export interface FirstChat {
  readonly title: string
  /** Of the last question. */
  readonly daysAgo: number
  /** Questions and answers, in turns. An answer that is left out comes from the scene that is asked for. */
  readonly turns: readonly (readonly [question: string, answer?: string])[]
  /** Most are of the work product. */
  readonly isOfChatProduct?: boolean
  readonly isPinned?: boolean
  readonly isArchived?: boolean
  readonly isShared?: boolean
  readonly isUnread?: boolean
  readonly project?: "spring catalogue" | "new shop"
  readonly isScheduled?: boolean
  readonly isInOtherWorkspace?: boolean
  readonly hasFailed?: boolean
  /** Until the organization's rules delete it. */
  readonly daysLeft?: number
  /** Earlier wordings of the first question, each with its answer. */
  readonly earlierVersions?: readonly (readonly [question: string, answer: string])[]
}
