/*
 * Pins which status and reason each text yields, from no text to a valid context.
 */
import { expect, it } from "vitest"
import { parseShareContext } from "./shareContext.ts"

// The checks stop at the first failure, and some rows depend on that order: an empty
// organizationId beside a numeric workspaceId reports only the organization, and an additional key
// is refused although both ids are good.
it.each([
  { text: undefined, result: { status: "missing" } },
  { text: "", result: { status: "missing" } },
  { text: "{organizationId", result: { status: "invalid", reason: "malformed-json" } },
  { text: "null", result: { status: "invalid", reason: "unexpected-shape" } },
  { text: '["a","b"]', result: { status: "invalid", reason: "unexpected-shape" } },
  {
    text: '{"organizationId":"A","workspaceId":"b","more":1}',
    result: { status: "invalid", reason: "unexpected-shape" }
  },
  {
    text: '{"organizationId":"","workspaceId":2}',
    result: { status: "invalid", reason: "invalid-organization-id" }
  },
  {
    text: '{"organizationId":"A"}',
    result: { status: "invalid", reason: "invalid-workspace-id" }
  },
  {
    text: '{"organizationId":"A","workspaceId":"b"}',
    result: { status: "valid", context: { organizationId: "A", workspaceId: "b" } }
  }
])("$text", ({ text, result }) => {
  expect(parseShareContext(text)).toEqual(result)
})
