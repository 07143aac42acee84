export interface AppViewNavigation {
  readonly appOrigin: string
  /** Of the service that signs people in. */
  readonly identityOrigins: ReadonlySet<string>
  /** Where the view is. */
  readonly previousUrl: string | undefined
  readonly targetUrl: string
}

/**
 * Whether an app's view shows an address itself. Links lead out of it, but a sign-in may pass through pages
 * of others: once the view has left the app, it goes wherever they lead.
 */
export function staysInAppView(navigation: AppViewNavigation): boolean {
  const { appOrigin, identityOrigins, previousUrl = "", targetUrl } = navigation
  const target = URL.parse(targetUrl)
  if (!target) return false
  if (target.origin === appOrigin) return true
  if (target.protocol !== "https:") return false
  if (identityOrigins.has(target.origin)) return true
  const previous = URL.parse(previousUrl)
  return previous?.protocol === "https:" && previous.origin !== appOrigin
}
