/*
 * Turns a login and its session into the shapes of the Ory client. The identity is used alone by
 * registration and settings, and inside the session by sign-in.
 */
import type { Identity, Session } from "@ory/client-fetch"
import type { Login, LoginSession } from "./Logins.ts"

export const describeIdentity = (login: Login): Identity => ({
  id: login.personId,
  schema_id: "person",
  schema_url: "",
  state: "active",
  traits: {
    email: login.email,
    name: { first: login.firstName, last: login.lastName }
  },
  verifiable_addresses: [
    {
      value: login.email,
      via: "email",
      verified: login.isVerified,
      status: login.isVerified ? "completed" : "sent"
    }
  ]
})

/**
 * Calls every session active without looking at its expiry, so it is meant for one that was just
 * opened, strengthened or checked.
 */
export const describeSession = (session: LoginSession, login: Login): Session => ({
  id: session.id,
  active: true,
  authenticated_at: session.authenticatedAt,
  expires_at: session.expiresAt,
  authenticator_assurance_level: session.isStrong ? "aal2" : "aal1",
  identity: describeIdentity(login)
})
