import { expect, it } from "vitest"
import { sandboxPolicy } from "./sandboxPolicy.ts"

const directive = (policy: string, name: string) =>
  policy.split("; ").find((part) => part.startsWith(`${name} `))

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
})
