import type { TwoFactorMethod } from "#shared/desktop/account/index.ts"
import { csrfTokenOf, type IdentityFlow } from "./identityFlow.ts"

/** The identity service's own names for the two methods. */
export const twoFactorBody = (flow: IdentityFlow, method: TwoFactorMethod, code: string) =>
  method === "totp"
    ? { method, totp_code: code, ...csrfTokenOf(flow) }
    : { method: "lookup_secret", lookup_secret: code, ...csrfTokenOf(flow) }
