import { expect, it } from "vitest"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { ThreadItem } from "../../../coding/session/index.ts"
import { toSessionSubagent } from "../../../coding/session/index.ts"
import { itemsWithoutCut } from "./itemsWithoutCut.ts"
import { getSessionFailureNotice, TERMINAL_STATUS_NOTIFICATIONS } from "./notices/sessionFailure.ts"
import { buildTodoPlanDoneProperties, getShownTodoListByItemKey } from "./notices/shownTodoLists.ts"
import { describeCheckout } from "./repository/describeCheckout.ts"
import { findWorkplace } from "./repository/findWorkplace.ts"

const item = (id: string, type: ThreadItem["type"], fields: object = {}) =>
  ({ id, key: id, type, turn: 0, ...fields }) as unknown as ThreadItem

it.each([
  { cut: null, shown: "a b c d e" },
  { cut: "b", shown: "a b c d e" },
  { cut: "gone", shown: "a b c d e" },
  { cut: "c", shown: "a b e" },
  { cut: "a", shown: "e" }
])("hides what a message taken back at $cut has led to", ({ cut, shown }) => {
  const items = [
    item("a", "user-message"),
    item("b", "assistant-message"),
    item("c", "user-message", { deliveryStatus: "sent" }),
    item("d", "assistant-message", { isGenerating: true }),
    item("e", "user-message", { deliveryStatus: "pending" })
  ]
  expect(
    itemsWithoutCut(items, cut)
      .map(({ id }) => id)
      .join(" ")
  ).toBe(shown)
})

it("says why a session has ended", () => {
  expect(getSessionFailureNotice("toString", "Odd")).toBeUndefined()
  expect(getSessionFailureNotice("host_lost", "Odd")).not.toHaveProperty("detail")
  expect(getSessionFailureNotice("setup_failed", "Odd")).toHaveProperty("detail", "Odd")
  type Notify = (typeof TERMINAL_STATUS_NOTIFICATIONS)[string]
  const t = ((key: string) => key) as unknown as Parameters<Notify>[0]
  const say = (code?: string, reason?: string) =>
    TERMINAL_STATUS_NOTIFICATIONS["failed"]!(t, code, reason).message
  expect(say("host_lost")).toBe("session.input_disabled.failure_code.host_lost")
  expect(say("new_code", "Odd")).toBe("session.input_disabled.failed_with_reason")
  expect(say()).toBe("session.input_disabled.failed")
})

const todos = (...statuses: readonly string[]) => ({
  id: statuses.join(),
  items: statuses.map((displayStatus, id) => ({ id: `${id}`, content: "", displayStatus }))
})
it("shows the latest plan of a turn that runs or has failed", () => {
  const todoLists = [todos("pending"), todos("completed", "completed", "cancelled", "pending", "x")]
  const shown = getShownTodoListByItemKey([
    item("done", "assistant-message", { todoLists }),
    item("failed", "assistant-message", { todoLists, turnError: { message: "", code: null } }),
    item("running", "assistant-message", { todoLists, isGenerating: true }),
    item("none", "assistant-message", { todoLists: [], isGenerating: true })
  ])
  expect([...shown]).toEqual([
    ["failed", todoLists[1]],
    ["running", todoLists[1]]
  ])
  expect(
    buildTodoPlanDoneProperties({
      messageKey: "m",
      todoList: todoLists[1] as never,
      status: "done",
      hostKind: "local"
    })
  ).toMatchObject({ completed_count: 2, cancelled_count: 1, blocked_count: 0, open_count: 2 })
})

it.each([
  { fields: { lineage: { agentPath: "oska/reader" }, title: "T" }, name: "reader" },
  { fields: { title: "T", status: "active" }, name: "T", status: "running" },
  { fields: { status: "failed" }, name: "id", status: "failed" },
  { fields: { status: "failed", waitKind: "approval" }, name: "id", status: "waiting" }
])("calls the helper $fields $name", ({ fields, name, status = "idle" }) => {
  const session = { id: "id", externalSessionId: "x", status: "completed", ...fields }
  expect(toSessionSubagent(session as unknown as CodeSession)).toMatchObject({ name, status })
})

it.each([
  {
    repoUrl: "git@github.com:tide/shop.git",
    label: "tide/shop",
    href: "https://github.com/tide/shop"
  },
  { repoUrl: "https://git.tide.example/tide/shop", label: "tide/shop" },
  { repoUrl: "https://git.other.example/tide/shop", label: "web" },
  { repoUrl: "https://nora:secret@github.com/tide/shop", label: "web" },
  { repoUrl: null, label: "web" }
])("calls the repository at $repoUrl $label", ({ repoUrl, label, href }) => {
  const hosts = new Map([["git.tide.example", "gitlab" as const]])
  expect(describeCheckout({ repoUrl, repoPath: "/home/nora/web/" }, hosts)).toEqual({
    label,
    ...(label !== "web" && { href: href ?? repoUrl })
  })
})

it.each([
  { where: "its project", cwd: "/home/nora/web", found: "/home/nora/web" },
  { where: "a copy of its own", cwd: "/copies/web-1/app", found: "/home/nora/web" },
  { where: "a folder on Windows", cwd: "C:\\till\\app", found: "C:\\till" },
  { where: "the project from which it was moved", cwd: "/home/nora/web-shop", found: undefined }
])("names the repository of an agent in $where", ({ cwd, found }) => {
  const shared = { isPrimary: true, repoUrl: null }
  const checkouts = [
    {
      ...shared,
      ok: true as const,
      repoPath: "/home/nora/web",
      root: "/copies/web-1",
      branch: null,
      baseBranch: null
    },
    { ...shared, ok: false as const, repoPath: "C:\\till", message: "No repository" }
  ]
  expect(findWorkplace(checkouts, cwd)?.repoPath).toBe(found)
})
