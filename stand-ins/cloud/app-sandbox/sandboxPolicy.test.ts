/*
 * Checks policies as the text that they become. Unusable declarations must fall back to the policy
 * of an empty one. So must lookups, unless `declarePolicy` has stored the same text for that
 * domain.
 */
import { expect, it } from "vitest"
import { declarePolicy, findPolicy } from "./declaredPolicies.ts"
import { connectionsOf, sandboxPolicy } from "./sandboxPolicy.ts"

const directive = (policy: string, name: string) =>
  policy.split("; ").find((part) => part.startsWith(`${name} `))

// The last one parses, but a string where a list belongs counts as nothing declared.
it.each([null, "{", "null", "[]", JSON.stringify({ connectDomains: "https://a.test" })])(
  "lets an app reach nobody that it has not named: %s",
  (csp) => {
    const policy = sandboxPolicy(csp)
    expect(policy).toBe(sandboxPolicy("{}"))
    expect(directive(policy, "connect-src")).toBe("connect-src 'none'")
    expect(directive(policy, "frame-ancestors")).toBe("frame-ancestors https://app.oska.localhost")
  }
)

it("lets it reach what it has named, and add nothing else to the policy", () => {
  const policy = sandboxPolicy(
    JSON.stringify({
      connectDomains: ["https://api.test", "wss://*.live.test:8443"],
      resourceDomains: ["https://cdn.test; frame-ancestors *", "*", "https://a.test 'unsafe-eval'"]
    })
  )
  expect(directive(policy, "connect-src")).toBe(
    "connect-src https://api.test wss://*.live.test:8443"
  )
  expect(policy).not.toMatch(/cdn\.test|unsafe-eval|ancestors \*/)
  expect(connectionsOf(policy)).toBe(
    '(response-origin "https://api.test" "wss://api.test" "wss://*.live.test:8443")'
  )
})

it("takes no policy from an address that the app's server has not declared", () => {
  const declared = { connectDomains: ["https://api.test"] }
  declarePolicy("a", declared)
  const asked = JSON.stringify(declared)
  expect(findPolicy("a", asked)).toBe(sandboxPolicy(asked))
  expect(findPolicy("b", asked)).toBe(sandboxPolicy(null))
  expect(findPolicy("a", asked.replace("api", "evil"))).toBe(sandboxPolicy(null))
})
