/*
 * Checks the pure rules behind the draft card, without rendering or queries. The table runs inbox
 * and hire status through `readyCardState`; the second test covers readings that aren't ready,
 * error codes and the end of polling.
 */
import { expect, it } from "vitest"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { draftCardStateOf, draftPollMs, readyCardState } from "./draftCardState.ts"

/**
 * Builds only the fields that the rules read, hence the cast. `change` is spread last, so it can
 * replace the open status.
 */
const anItem = (kind: "question" | "hire", createdAt: number, change: object = {}) =>
  ({
    inboxItemId: `${kind} ${createdAt}`,
    kind,
    status: "open",
    createdAt,
    ...change
  }) as unknown as InboxItem

/**
 * Spread over an item, this turns it from open to answered and gives it the choice that tells
 * approval, changes and refusal apart.
 */
const answered = (choice: string) => ({ status: "answered", answer: { choice, text: null } })

it.each([
  { inbox: [], status: "draft", state: { kind: "drafting", wait: "job" } },
  {
    inbox: [anItem("question", 1), anItem("question", 2)],
    status: null,
    state: { kind: "questions", question: { createdAt: 2 } }
  },
  {
    inbox: [anItem("question", 1, answered("Yes"))],
    status: "draft",
    state: { kind: "drafting", wait: "answers" }
  },
  {
    inbox: [anItem("hire", 1, answered("changes"))],
    status: "draft",
    state: { kind: "drafting", wait: "answers" }
  },
  { inbox: [anItem("question", 2), anItem("hire", 1)], status: "active", state: { kind: "setup" } },
  { inbox: [anItem("hire", 1, answered("approve"))], status: "draft", state: { kind: "answered" } },
  {
    inbox: [anItem("hire", 1, answered("approve"))],
    status: "active",
    state: { kind: "settled", outcome: "hired" }
  },
  {
    inbox: [anItem("hire", 1, answered("decline"))],
    status: "archived",
    state: { kind: "settled", outcome: "let_go" }
  },
  {
    inbox: [anItem("hire", 1, answered("approve"))],
    status: "archived",
    state: { kind: "settled", outcome: "gone" }
  }
])("knows how far a draft is: $state.kind", ({ inbox, status, state }) => {
  // `toMatchObject` compares just the fields named in a row, so `{ createdAt: 2 }` is enough to
  // show that the newer of two open questions was picked.
  expect(readyCardState(inbox, status)).toMatchObject(state)
})

it("asks no more once it is over, or once it may not", () => {
  const settled = { kind: "ready", hireStatus: "active", inbox: [] } as const
  expect(draftPollMs(settled, null)).toBe(false)
  expect(draftPollMs({ kind: "unread" }, "FORBIDDEN")).toBe(false)
  // A bot not read yet, without an error, must go on being asked for.
  expect(draftPollMs({ kind: "unread" }, null)).toBeGreaterThan(0)
  expect(draftCardStateOf({ kind: "unread" }, "NOT_FOUND")).toMatchObject({ outcome: "gone" })
  expect(draftCardStateOf({ kind: "ended" }, null)).toMatchObject({ outcome: "gone" })
  // The same ended reading as above: being listed is what turns "gone" into "hired".
  expect(draftCardStateOf({ kind: "ended" }, null, true)).toMatchObject({ outcome: "hired" })
})
