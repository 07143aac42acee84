/*
 * Checks how permission questions and users are brought into one form, and how console errors are
 * recognized and classified. The cases run on plain values without rendering or network. Codes
 * come from `DashboardErrorCode` rather than literals, so renumbering it leaves these tests valid.
 */
import { expect, it } from "vitest"
import { toPermissionRequest, type PermissionQuestion } from "../rights/toPermissionRequest.ts"
import { toPermissionUser } from "../rights/toPermissionUser.ts"
import { DashboardError, DashboardErrorCode } from "./DashboardError.ts"
import { getDashboardErrorCode } from "./getDashboardErrorCode.ts"

/**
 * Three different ids, so that a mix-up of user, organization and workspace shows in a failed
 * comparison.
 */
const user = { id: "u", organizationId: "o", workspaceId: "w" }

// A third element in the question names the resource: the second row asks about "other" although
// the user belongs to "o". Without it, the id comes from the user.
it.each<{ question: PermissionQuestion; asks: string }>([
  { question: ["organization", "access_admin"], asks: "organization o" },
  { question: ["organization", "share_connector_to_org", "other"], asks: "organization other" },
  { question: ["workspace", "access_admin"], asks: "workspace w" },
  { question: ["library", "write", "l"], asks: "library l" }
])("asks about $asks", ({ question, asks }) => {
  const { subject, resource, permission } = toPermissionRequest(question, user)
  expect(`${resource.type} ${resource.id}`).toBe(asks)
  expect([subject, permission]).toEqual([{ type: "user", id: "u" }, question[1]])
})

it("asks in nobody's name without a user, and refuses a question about nothing", () => {
  expect(toPermissionRequest(["workspace", "access_admin"])).toEqual({
    subject: { type: "user", id: "" },
    resource: { type: "workspace", id: "" },
    permission: "access_admin"
  })
  // The cast gets past the types, which demand an id for a library, so that the runtime check is
  // reached.
  expect(() => toPermissionRequest(["library", "write"] as never, user)).toThrow("library")
})

it("reads a person from each of the forms in which pages hold one", () => {
  const forms = [
    { uuid: "u", organization: { uuid: "o" }, workspace: { uuid: "w" } },
    { user: { id: "u" }, organization: { id: "o" }, workspace: { id: "w" } },
    user
  ]
  // `user` is both the third form and the expected result, so a person already in the common form
  // must come out equal.
  expect(forms.map(toPermissionUser)).toEqual([user, user, user])
  expect(() => toPermissionUser({ id: "u" } as never)).toThrow("does not say")
})

const { WORKSPACE_NOT_FOUND: known, USER_HAS_NO_ORGANIZATION: homeless } = DashboardErrorCode

// `code` wins unless it is null or undefined. Hence a null `code` lets `error_code` through, while
// "unheard of" hides a known `error_code` and the result is undefined.
it.each<{ error: unknown; code: string | undefined }>([
  { error: known, code: known },
  { error: Number(known), code: known },
  { error: { error_code: known }, code: known },
  { error: { code: null, error_code: Number(known) }, code: known },
  { error: { code: "unheard of", error_code: known }, code: undefined },
  { error: null, code: undefined },
  { error: new Error("no"), code: undefined }
])("finds the console's code $code in $error", ({ error, code }) => {
  expect(getDashboardErrorCode(error)).toBe(code)
})

/**
 * Both verdicts as a pair, login first, so each case also shows that the other one stays false.
 */
const asks = (error: unknown) => [
  DashboardError.requiresRedirectToLogin(error),
  DashboardError.requiresSwitchingOrganization(error)
]

it("tells what a refusal of the console asks for", () => {
  // The code goes in as a number and is expected back as a string, and the empty message must be
  // replaced by the default.
  const error = new DashboardError(Number(known), "", { status: 404 })
  expect(error).toMatchObject({ code: known, message: `Dashboard error: ${known}`, status: 404 })
  expect(asks(error)).toEqual([true, false])
  expect(asks(new DashboardError(homeless, ""))).toEqual([false, true])
  expect(asks({ code: known })).toEqual([false, false])
})
