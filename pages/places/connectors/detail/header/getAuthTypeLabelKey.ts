import type { AuthMethod, Connector } from "#shared/records/connectors/Connector.ts"

type AuthTypeLabelKey =
  | "authTypeNone"
  | "authTypeCustom"
  | "authTypeOAuth2"
  | "authTypeBearer"
  | "authTypeGithubApp"
  | "authTypeSlackApp"
  | "authTypeLinearApp"

const labelKeys: Readonly<Record<Exclude<AuthMethod["method_type"], "none">, AuthTypeLabelKey>> = {
  oauth2: "authTypeOAuth2",
  bearer: "authTypeBearer",
  github_app: "authTypeGithubApp",
  slack_app: "authTypeSlackApp",
  linear_app: "authTypeLinearApp"
}

/** How people sign in to a connector. One without a method of its own may still want headers. */
export function getAuthTypeLabelKey({
  supported_auth_methods: [method],
  computedInfo
}: Pick<Connector, "supported_auth_methods" | "computedInfo">): AuthTypeLabelKey {
  if (!method) return "authTypeNone"
  if (method.method_type !== "none") return labelKeys[method.method_type]
  return computedInfo.hasEmptyAuth ? "authTypeNone" : "authTypeCustom"
}
