/** Where something stands in the inbox. Times are in milliseconds since the epoch. */
export type Placing =
  | { readonly kind: "waiting" }
  | { readonly kind: "later"; readonly until: number }
  | { readonly kind: "notice" }
  | { readonly kind: "settled"; readonly at: number }

export interface PlacedItem {
  readonly kind: string
  /** Anything but "open" is settled. */
  readonly status: string
  readonly snoozedUntil?: number | undefined
  readonly settledAt?: number | undefined
}

export function placingOf(
  { kind, status, snoozedUntil, settledAt = 0 }: PlacedItem,
  now: number
): Placing {
  if (status !== "open") return { kind: "settled", at: settledAt }
  if (kind === "notice") return { kind: "notice" }
  return snoozedUntil !== undefined && snoozedUntil > now
    ? { kind: "later", until: snoozedUntil }
    : { kind: "waiting" }
}

/** Nobody has done anything about it yet. */
export const isNew = ({ kind }: Placing): boolean => kind === "waiting" || kind === "notice"
