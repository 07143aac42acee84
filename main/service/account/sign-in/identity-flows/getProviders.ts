/*
 * Turns the provider inputs among a flow's nodes into the choices that a sign-in panel offers;
 * nodes that fail a check are left out.
 */
import type { SignInProvider } from "#shared/desktop/account/index.ts"
import type { IdentityFlow } from "./identityFlow.ts"

/** Who else can vouch for the user, in the flow's order. */
export function getProviders({ ui }: IdentityFlow): readonly SignInProvider[] {
  return ui.nodes.flatMap(({ group, attributes, meta }) => {
    const { name, node_type: type, value } = attributes
    if (name !== "provider" || type !== "input" || typeof value !== "string") return []
    if (group !== "oidc" && group !== "saml") return []
    const label = meta?.label?.context?.["provider"]
    // Without a name in the context the value stands in.
    return [{ label: typeof label === "string" ? label : value, method: group, provider: value }]
  })
}
