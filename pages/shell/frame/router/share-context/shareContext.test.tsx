/*
 * Checks both halves of following a shared link: how the request in the address is read, and which
 * moves are tried because of it. The second half hands in its own moves, which note their names in
 * order and throw where the row says so. Each row can thus state the final address together with
 * the calls that led to it.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { SHARE_CONTEXT_PARAM } from "#shared/desktop/navigation/index.ts"
import type { UserSession } from "#shared/service/session.ts"
import { aSession } from "../../../../service/account/examples/aSession.ts"
import type { Access, AppSettings } from "../../../../service/account/index.ts"
import { procedureUtils } from "../../../../service/query/index.ts"
import { readShareContextRequest } from "./readShareContextRequest.ts"
import { switchContext, type ContextMoves } from "./switchContext.ts"

const here = "0b5e1c1e-3f5e-4b1c-9a75-5a2b7f1f7c11"
const there = "7c0f1d2e-8b64-4a0e-b3b1-0f4c2d9e6a55"
const session: UserSession = aSession({
  organization: { id: here, name: "Here", featureFlags: {} },
  workspace: { id: here, name: "Here", icon: null }
})

it.each([
  { organizationId: undefined, workspaceId: here, type: "none" },
  { organizationId: "here", workspaceId: here, type: "invalid" },
  { organizationId: here.toUpperCase(), workspaceId: here, type: "current" },
  { organizationId: here, workspaceId: there, type: "other-workspace" },
  { organizationId: there.toUpperCase(), workspaceId: here, type: "other-organization" }
])("reads a link to $organizationId, $workspaceId as $type", ({ type, ...context }) => {
  // Without an organization the init is undefined, so that the parameters stay empty and the
  // request reads as "none".
  const searchParams = new URLSearchParams(
    context.organizationId && { [SHARE_CONTEXT_PARAM]: JSON.stringify(context) }
  )
  const request = readShareContextRequest({ searchParams, session })
  const expected = {
    organizationId: context.organizationId?.toLowerCase(),
    workspaceId: context.workspaceId
  }
  // The ids must come back in lower case even where the row gives them in capitals. For the other
  // types a context in the result would fail the comparison.
  expect(request).toEqual(type.startsWith("other") ? { type, context: expected } : { type })
})

const settings = (isWorkOn: boolean) =>
  ({
    chatTabEnabled: { value: true },
    codeTabEnabled: { value: false },
    workTabEnabled: { value: isWorkOn },
    workAccessEnabled: { value: isWorkOn }
  }) as AppSettings

it.each([
  { type: "other-workspace", refused: "", did: ["workspace"], href: "/work/projects/7" },
  {
    type: "other-workspace",
    refused: "workspace",
    did: ["workspace"],
    href: "/work?context_restore=failed"
  },
  {
    type: "other-organization",
    refused: "organization",
    did: ["organization"],
    href: "/work?context_restore=failed"
  },
  {
    type: "other-organization",
    refused: "workspace",
    did: ["organization", "workspace", "back", "settings"],
    href: "/chat?context_restore=failed"
  }
] as const)("$type, the service refuses $refused: goes to $href", async (row) => {
  const did: string[] = []
  const move = (name: string) => async () => {
    did.push(name)
    // Noted before it throws, so that a refused move still counts as tried.
    if (name === row.refused) throw new Error("refused")
  }
  const moves: ContextMoves = {
    moveToOrganization: move("organization"),
    switchWorkspace: move("workspace"),
    switchBack: move("back"),
    // Work is off here but on in the access below. The last row therefore reaches /chat only if
    // the settings are read again after the way back; with the old ones it would be /work, as in
    // the two failures before it.
    readSettings: async () => {
      did.push("settings")
      return settings(false)
    }
  }
  const queryClient = new QueryClient()
  queryClient.setQueryData(procedureUtils.chatWork.isMigrated.queryKey(), false)
  const access: Access = { session, settings: settings(true), servesChat: true }
  const href = await switchContext(
    {
      context: { access, queryClient, procedureUtils },
      request: { type: row.type, context: { organizationId: there, workspaceId: there } },
      restoredHref: "/work/projects/7"
    },
    moves
  )
  expect([href, did]).toEqual([row.href, row.did])
})
