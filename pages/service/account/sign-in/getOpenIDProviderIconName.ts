import type { SignInProvider } from "#shared/desktop/account/index.ts"

const iconNames = ["apple", "google", "microsoft"] as const
export type OpenIDProviderIconName = (typeof iconNames)[number]

/** The company whose mark goes with a provider; none for a company's own sign-in. */
export function getOpenIDProviderIconName({
  method,
  provider,
  label
}: SignInProvider): OpenIDProviderIconName | undefined {
  if (method !== "oidc") return undefined
  const text = `${provider} ${label}`.toLocaleLowerCase()
  return iconNames.find((name) => text.includes(name))
}
