/*
 * Turns the stored text of a session back into tokens, checked against a schema; absent text,
 * broken JSON and a wrong shape all end as null, not as an exception.
 */
import { z } from "zod"
import type { ServerOidcSettings } from "../../server/signInScope.ts"

const oidcTokens = z.object({
  issuer: z.string(),
  audience: z.string(),
  clientId: z.string(),
  idToken: z.string(),
  refreshToken: z.string().nullable()
})

/** What an issuer gave, and which one it was. */
export type OidcTokens = z.infer<typeof oidcTokens> & ServerOidcSettings

export function readOidcTokens(text: string | null): OidcTokens | null {
  if (text === null) return null
  try {
    return oidcTokens.parse(JSON.parse(text))
  } catch {
    return null
  }
}
