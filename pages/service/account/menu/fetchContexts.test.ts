/*
 * Checks how service answers become list pages, against a stubbed service that records each call
 * as its name followed by the JSON input. The workspace cases cover the derived total, with and
 * without a next cursor. The organization case covers the defaults and a total that is passed
 * through unchanged.
 */
import { expect, it } from "vitest"
import type { Workspace } from "#shared/service/workspace.ts"
import { answerService } from "../examples/answerService.ts"
import { createFetchOrganizations, createFetchWorkspaces } from "./fetchContexts.ts"

// Ten rows on page 1 with more to come give 1 * 10 + 1 = 11, while four last rows on page 3 give 2
// * 4 + 4 = 12.
it.each([
  { page: 1, rows: 0, hasMore: false, page_size: 1, total: 0 },
  { page: 1, rows: 10, hasMore: true, page_size: 10, total: 11 },
  { page: 3, rows: 10, hasMore: true, page_size: 10, total: 31 },
  { page: 3, rows: 4, hasMore: false, page_size: 4, total: 12 },
  { page: 2, rows: 0, hasMore: false, page_size: 1, total: 1 }
])(
  "counts $total workspaces from $rows on page $page",
  async ({ page, rows, hasMore, ...counts }) => {
    const row: Workspace = { id: "w", name: "Studio", icon: null, isDefault: true }
    const asked = answerService({
      "workspace.search": () => ({
        items: Array.from({ length: rows }, () => row),
        ...(hasMore && { nextCursor: page + 1 })
      })
    })
    const found = await createFetchWorkspaces()({ page, search: "st" })
    expect(found).toMatchObject({ page, ...counts, object: "list" })
    expect(asked).toEqual([`workspace.search {"cursor":${page},"query":"st"}`])
  }
)

it("asks for the first organizations, and believes the service's count", async () => {
  const asked = answerService({
    "organization.all": () => ({ items: [], page: 1, pageSize: 20, total: 70 })
  })
  // Without a search, the recorded input must have no query key at all.
  const found = await createFetchOrganizations()({})
  expect(found).toEqual({ items: [], page: 1, page_size: 20, total: 70 })
  expect(asked).toEqual(['organization.all {"cursor":1,"pageSize":20}'])
})
