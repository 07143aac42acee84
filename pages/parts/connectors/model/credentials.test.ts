import { expect, it } from "vitest"
import { getSharingScope, getSupportedCredentialVisibilities } from "./credentialFields.ts"
import { buildDefaultCredential, slugifyCredentialName } from "./credentialNames.ts"

it.each([
  ["Büro Nord", [], "buro_nord"],
  ["Key", ["KEY", "key_2"], "key_3"],
  ["日本", ["credential"], "credential_2"],
  ["x".repeat(80), ["x".repeat(64)], `${"x".repeat(62)}_2`]
])("names %s, beside %j, %s", (title, existingNames, name) => {
  expect(slugifyCredentialName(title, existingNames)).toBe(name)
})

it("names a new credential by a number that nobody has yet", () => {
  const numbers = [7, 4217]
  const pick = () => numbers.shift()!
  expect(buildDefaultCredential("base", " ", ["BASE_cred00000007"], pick)).toEqual({
    name: "base_cred00004217",
    title: "Base"
  })
  expect(buildDefaultCredential("x".repeat(99), "Mine").name).toMatch(/^x{51}_cred\d{8}$/)
  expect(() => buildDefaultCredential("-", "", ["connector_cred00000007"], () => 7)).toThrow(
    "Failed to mint a unique credential name"
  )
})

it("lets a credential reach no more people than its connector", () => {
  expect(getSharingScope("PRIVATE")).toBeUndefined()
  expect(getSharingScope("WORKSPACE")).toBe("Workspace")
  expect(getSupportedCredentialVisibilities("User")).toEqual(["User"])
  expect(getSupportedCredentialVisibilities("Org")).toEqual(["User", "Workspace", "Org"])
  expect(getSupportedCredentialVisibilities("System")).toEqual(["User", "Workspace", "Org"])
})
