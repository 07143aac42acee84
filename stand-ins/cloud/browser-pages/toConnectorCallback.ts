import { toAppScheme } from "./browserPage.ts"

interface SignIn {
  /** Of the connector. */
  readonly integrationId: string
  /** Tells how the app is called, and where it goes on. */
  readonly appUrl: string
}

/** The link that tells the app how a sign-in has ended. */
export function toConnectorCallback(
  { appUrl, integrationId }: SignIn,
  hasSucceeded: boolean
): string {
  const asked = new URL(appUrl).searchParams
  const outcome = hasSucceeded ? { success: "true" } : { error: "refused" }
  const query = new URLSearchParams({ integration_id: integrationId, ...outcome })
  const returnTo = asked.get("return_to")
  if (returnTo !== null) query.set("return_to", returnTo)
  return `${toAppScheme(asked.get("scheme"))}://connections/oauth/callback?${query.toString()}`
}
