/*
 * Drives the project inbox in a browser against a small service held in memory. Each test makes
 * its own service, mounts the example on its procedures, acts as the user, and then compares what
 * the service has recorded with what the page shows. Settling a question directly on the service
 * plays the part of a colleague, or of an answer whose reply was lost.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { refusal } from "../../procedures/examples/refusal.ts"
import { aProject, aProjectAsk, aProjectNotice } from "../../projects/examples/exampleProjects.ts"
import { projectHref } from "../../projects/index.ts"
import { ExampleProjectInbox } from "./examples/ExampleProjectInbox.tsx"

interface Answer {
  readonly askId: string
  readonly choice: string | null
  readonly text: string | null
}

/**
 * The lists are replaced and not changed in place, so tests must read them through state each time
 * to see the present ones.
 */
function aService(askId: string) {
  const state = {
    asks: [aProjectAsk({ askId })],
    notices: [aProjectNotice()],
    answers: [] as Answer[]
  }
  // Used by the answer procedure for the user, and by tests for somebody else.
  const settle = (by: string, { choice, text }: Pick<Answer, "choice" | "text">) => {
    const at = new Date().toISOString()
    state.asks = state.asks.map((ask) =>
      Object.assign({}, ask, {
        settled: { kind: "answered", at, by: { id: by, name: by }, choice, text }
      })
    )
    return state.asks[0]
  }
  const answers = {
    "projects.list": () => ({ projects: [aProject()] }),
    "projectInbox.list": () => ({ asks: state.asks }),
    "projectInbox.notices": () => ({ notices: state.notices }),
    "projectInbox.markNoticeSeen": () => {
      state.notices = [aProjectNotice({ seen: true })]
    },
    "projectInbox.answer": (answer: Answer) => {
      // Recorded before the check, so that a refused attempt counts as well.
      state.answers.push(answer)
      if (state.asks[0]!.settled) throw refusal({ code: "PRECONDITION_FAILED" })
      return settle("nora", answer)
    }
  }
  return { answers, state, settle }
}

/** A press just after a card has come, or a letter, was meant for something else. */
async function pressUntil(press: () => Promise<void>, isDone: () => boolean): Promise<void> {
  // Each round presses and then looks, with 300 ms between rounds. A condition that asks for an
  // exact count cannot come true any more once the count has gone past it.
  await expect
    .poll(
      async () => {
        await press()
        return isDone()
      },
      { interval: 300 }
    )
    .toBe(true)
}

const row = (name: RegExp) => page.getByRole("button", { name })

it("takes an answer, and marks what was read", async () => {
  await page.viewport(1100, 700)
  const { answers, state } = aService("buoys")
  await mount(<ExampleProjectInbox answers={answers} openKey="projects ask buoys" />)
  await pressUntil(
    () => page.getByRole("radio", { name: /Borrow/ }).click(),
    () => state.answers.length === 1
  )
  expect(state.answers).toEqual([{ askId: "buoys", choice: "Borrow", text: null }])
  await row(/Idris Okafor has added you/).click()
  await pressUntil(
    () => page.getByRole("button", { name: /^Got it/ }).click(),
    () => state.notices[0]!.seen
  )
})

it("leads to the project that a notice is about", async () => {
  await page.viewport(1100, 700)
  const { answers, state } = aService("flags")
  const moves: string[] = []
  await mount(
    <ExampleProjectInbox
      answers={answers}
      openKey="projects ask flags"
      onMove={(href) => moves.push(href)}
    />
  )
  await row(/Idris Okafor has added you/).click()
  await page.getByRole("button", { name: "Open the project" }).click()
  expect(moves).toEqual([projectHref(aProject().projectId)])
  // Polled, because the click does not wait until the service has marked the notice.
  await expect.poll(() => state.notices[0]!.seen).toBe(true)
})

it("keeps what was typed when a colleague was faster", async () => {
  await page.viewport(1100, 700)
  const { answers, state, settle } = aService("jetty")
  await mount(<ExampleProjectInbox answers={answers} openKey="projects ask jetty" />)
  await page.getByRole("button", { name: "Write an answer" }).click()
  await userEvent.keyboard("Ask the school first")
  // Settles the question without telling the page, so the answer sent next is refused.
  settle("idris", { choice: "Buy", text: null })
  await pressUntil(
    () => userEvent.keyboard("{Enter}"),
    () => state.answers.length === 1
  )
  // The question is opened again from its row, and has to show both the user's own words and the
  // colleague's choice.
  await row(/Shall we buy/).click()
  await expect.element(page.getByText("Ask the school first")).toBeVisible()
  const card = page.getByRole("region", { name: "Regatta" })
  await expect.element(card.getByText(/Idris Okafor chose/)).toBeVisible()
})

it("finds out that an answer has counted though nobody said so", async () => {
  await page.viewport(1100, 700)
  const { answers, state, settle } = aService("tables")
  // The first call stores the answer and then fails like a broken connection. The second finds it
  // stored and fails too, so the page has to look in the list to learn that it counted.
  const loseReply = (answer: Answer) => {
    state.answers.push(answer)
    // Stored under the user's own id, since an answer by somebody else would not be taken for
    // theirs.
    if (!state.asks[0]!.settled) settle(aSession().user.id, answer)
    throw new TypeError("Failed to fetch")
  }
  await mount(
    <ExampleProjectInbox
      answers={{ ...answers, "projectInbox.answer": loseReply }}
      openKey="projects ask tables"
    />
  )
  // One press makes two calls, as the answer is sent once more by itself.
  await pressUntil(
    () => page.getByRole("radio", { name: /Borrow/ }).click(),
    () => state.answers.length === 2
  )
  await expect.poll(() => row(/Shall we buy/).element().textContent).toContain("You chose Borrow")
  expect(page.getByText(/did not get through/).elements()).toEqual([])
})
