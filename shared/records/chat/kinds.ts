// The service's words, without the schemas: a page that only names them loads nothing more.

/** Nobody lists an incognito chat, and the service forgets it. */
export const VISIBILITIES = {
  PRIVATE: "private",
  PUBLIC: "public",
  INCOGNITO: "incognito"
} as const
/** A chat that can only be read is an archived one. */
export const PERMISSIONS = { WRITE: "write", READ_ONLY: "read_only" } as const
export const PRODUCT_TYPES = { CHAT: "chat", WORK: "work" } as const

export type ProductType = (typeof PRODUCT_TYPES)[keyof typeof PRODUCT_TYPES]

export const REACTIONS = { NEUTRAL: "neutral", LIKE: "like", DISLIKE: "dislike" } as const

/** The service's verdicts on a message. */
export const ModerationCategory = {
  SAFE: "safe",
  ADULT: "adult",
  CHILD_ABUSE: "child_abuse",
  CRIMINAL: "criminal",
  ELECTORAL: "electoral",
  HATE: "hate",
  POLITICAL: "political",
  PRIVACY: "privacy",
  SELF_HARM: "self-harm",
  UNQUALIFIED_FINANCIAL: "unqualified_financial",
  UNQUALIFIED_HEALTH: "unqualified_health",
  UNQUALIFIED_LAW: "unqualified_law",
  VIOLENCE: "violence",
  DANGEROUS_AND_CRIMINAL_CONTENT: "dangerous_and_criminal_content",
  ECONOMIC_HARM: "economic_harm",
  /** Spelt so on the wire. */
  FRAUD: "froud",
  HOLOCAUST_DENIAL: "holocaust_denial",
  TERRORISM: "terrorism"
} as const
