/*
 * Sends the project and chat loaders through a made-up route context and compares what the
 * navigation comes to: "page", the address of a redirect, or "not found". The context answers
 * procedures with the functions handed to it and notes in `asked` what was requested, so that a
 * loader which should stay silent can be checked too.
 */
import { expect, it } from "vitest"
import type { ProductType } from "#shared/records/chat/index.ts"
import type { AppSettings } from "../../../service/account/index.ts"
import { aRouteContext, outcomeOf } from "../../../service/routes/examples/aRouteContext.ts"
import { pagedChatMessagesRead } from "../../../talk/chat-data/index.ts"
import { createdChatHistoryState } from "./createdChat.ts"
import { loadChatWorkRoute, type ChatWorkRoute } from "./loadChatWorkRoute.ts"
import { loadProjectPage } from "./loadProjectPage.ts"

interface ProjectCase {
  readonly at: ProductType
  readonly of: ProductType
  readonly isMigrated?: boolean
  readonly off?: readonly (keyof AppSettings)[]
  readonly outcome: string
}

// `at` is the product in the address, `of` the one the project belongs to. In the fifth row both
// are chat, yet the migration leads to work; in the last, missing work access decides before the
// two are compared.
it.each<ProjectCase>([
  { at: "work", of: "work", outcome: "page" },
  { at: "chat", of: "work", outcome: "/work/projects/7" },
  { at: "chat", of: "work", off: ["workTabEnabled"], outcome: "page" },
  { at: "work", of: "work", off: ["workTabEnabled"], outcome: "/chat/projects/7" },
  { at: "chat", of: "chat", isMigrated: true, outcome: "/work/projects/7" },
  { at: "chat", of: "chat", off: ["workAccessEnabled"], outcome: "not found" }
])(
  "a project of $of at $at, migrated: $isMigrated, without $off: $outcome",
  async ({ at, of: productType, isMigrated = false, off, outcome }) => {
    const { context } = aRouteContext(
      {
        "project.byId": () => ({ id: "7", productType }),
        "chat.enabledFeatures": () => [],
        "chatWork.isMigrated": () => isMigrated
      },
      off
    )
    expect(await outcomeOf(() => loadProjectPage(context, at, "7"))).toBe(outcome)
  }
)

it("shows what there is of a chat while the service is silent", async () => {
  const { context } = aRouteContext({ "chat.byId": () => new Promise(() => {}) })
  // The messages are in the cache before the loader runs. As chat.byId never answers, the full
  // load can't finish, and "page" can come from this copy alone.
  const { queryKey } = pagedChatMessagesRead(context.procedureUtils, "7")
  context.queryClient.setQueryData(queryKey, { pages: [{ items: [] }], pageParams: [null] })
  const route = {
    cause: "enter",
    context,
    location: { state: {} },
    params: { chatId: "7" }
  } as const
  expect(await outcomeOf(() => loadChatWorkRoute("chat", route))).toBe("page")
})

// A state that names chat 7 spares its reads unless the cause is "enter"; one that names chat 8
// spares nothing.
it.each<{ cause: ChatWorkRoute["cause"]; created: string; reads: boolean }>([
  { cause: "enter", created: "7", reads: true },
  { cause: "stay", created: "7", reads: false },
  { cause: "preload", created: "7", reads: false },
  { cause: "stay", created: "8", reads: true }
])("$cause, after making chat $created: reads chat 7: $reads", async (row) => {
  const { context, asked } = aRouteContext()
  const location = { state: createdChatHistoryState(row.created) }
  const route = { cause: row.cause, context, location, params: { chatId: "7" } }
  expect(await outcomeOf(() => loadChatWorkRoute("chat", route))).toBe("page")
  expect(asked.length > 0).toBe(row.reads)
})
