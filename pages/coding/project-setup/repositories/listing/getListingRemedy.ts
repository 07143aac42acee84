/** How a person signs in to an organization that wants to know them itself. */
export interface SsoAuthorization {
  readonly organization: string
  readonly url: string
}

interface ListingState {
  readonly isPending: boolean
  readonly ssoAuthorization?: SsoAuthorization | undefined
  readonly isReconnectRequired?: boolean | undefined
}

/** What the user has to do before the provider lists everything. */
export type ListingRemedy =
  | { readonly kind: "none" | "reconnect" }
  | { readonly kind: "sso"; readonly ssoAuthorization: SsoAuthorization }

export function getListingRemedy({
  isPending,
  ssoAuthorization,
  isReconnectRequired
}: ListingState): ListingRemedy {
  if (isPending) return { kind: "none" }
  if (ssoAuthorization) return { kind: "sso", ssoAuthorization }
  return { kind: isReconnectRequired ? "reconnect" : "none" }
}
