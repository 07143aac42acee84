import { expect, it } from "vitest"
import { flagValueName } from "./redactCommandFlags.ts"
import { scrubAttributes, scrubDiagnosticValue } from "./scrubRecords.ts"

it("scrubs JSON by the names that its values stand under", () => {
  expect(
    scrubDiagnosticValue({
      argv: ["docker", "login", "-u", "bob", "-p", "hunter", "--api-key", "hunter", "x.com"],
      mkdir: ["mkdir", "-p", "folder"],
      env: [
        { name: "API_KEY", value: "hunter" },
        { name: "LANG", value: "C" }
      ],
      cookies: { sid: "hunter", secure: true },
      otp: 123456,
      usage: { tokens: { input: 1200 }, maxTokens: 4096 },
      proxy: "http://bob:hunter@proxy:3128",
      "https://bob:hunter@x.com": null
    })
  ).toEqual({
    argv: ["docker", "login", "-u", "bob", "-p", "[REDACTED]", "--api-key", "[REDACTED]", "x.com"],
    mkdir: ["mkdir", "-p", "folder"],
    env: [
      { name: "API_KEY", value: "[REDACTED]" },
      { name: "LANG", value: "C" }
    ],
    cookies: { sid: "[REDACTED]", secure: true },
    otp: "[REDACTED]",
    usage: { tokens: { input: 1200 }, maxTokens: 4096 },
    proxy: "http://[REDACTED]@proxy:3128",
    "https://[REDACTED]@x.com": null
  })
})

it("scrubs the texts of telemetry attributes", () => {
  expect(
    scrubAttributes({ "auth.token": "hunter", route: "/x?token=hunter", tokens: 12, stat: "p95" })
  ).toEqual({ "auth.token": "[REDACTED]", route: "/x?[REDACTED:token]", tokens: 12, stat: "p95" })
})

it.each([
  [["docker", "login", "-p", "hunter"], 3, "password"],
  [["mkdir", "-p", "folder"], 2, undefined],
  [["run", "--api-key", "hunter"], 2, "api-key"],
  [["run", "hunter"], 1, undefined],
  [[7, "hunter"], 1, undefined],
  [["hunter"], 0, undefined]
])("names an item of %j at %i by its flag", (items, index, name) => {
  expect(flagValueName(items, index)).toBe(name)
})
