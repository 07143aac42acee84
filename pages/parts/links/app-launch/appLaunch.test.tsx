/*
 * Runs the launch dialog against a hand-made store in place of the RPC subscription. `show` pushes
 * a question into the store, the dialog reads it through the runtime, and what the user decides
 * comes back as a command whose payload is kept in `answers`. The steps build on each other, since
 * the same mounted dialog meets all three questions.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { ExternalAppLaunchPrompt } from "#shared/desktop/navigation/rpc.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider } from "../../../base/rpc/index.ts"
import { ExternalAppLaunchDialog } from "./ExternalAppLaunchDialog.tsx"

type Snapshot = { status: "ready"; stale: boolean; value: ExternalAppLaunchPrompt | null }

const aPrompt = (requestId: string): Snapshot => ({
  status: "ready",
  stale: false,
  value: {
    requestId,
    _tag: "ExternalApp",
    source: "A chat",
    application: "Mail",
    scheme: "mailto:"
  }
})

it("asks before a link starts a program, and gives one answer for each question", async () => {
  let snapshot = aPrompt("1")
  const listeners = new Set<() => void>()
  // The snapshot changes before the listeners run, because they are told nothing and have to read
  // it back with `getSnapshot`.
  const show = (next: Snapshot) => {
    snapshot = next
    for (const listener of listeners) listener()
  }
  const answers: unknown[] = []
  const store = {
    getSnapshot: () => snapshot,
    ready: async () => {},
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    }
  }
  const runtime = {
    subscription: () => store,
    command: async (_tag: string, answer: unknown) => answers.push(answer)
  }
  await mount(
    <RpcRuntimeProvider runtime={runtime as never}>
      <ExternalAppLaunchDialog />
    </RpcRuntimeProvider>
  )
  const dialog = page.getByRole("alertdialog", { name: "Open Mail?" })
  await expect.element(dialog).toHaveAccessibleDescription(/^A chat wants to open a mailto:/)
  await userEvent.click(page.getByRole("button", { name: "Open" }))
  // The store still holds question 1 here, so the dialog has to close on its own answer and not on
  // a new snapshot.
  await expect.element(dialog).not.toBeInTheDocument()

  show(aPrompt("2"))
  await expect.element(dialog).toBeVisible()
  await userEvent.keyboard("{Escape}")
  // The comparison is exact, so a second answer to question 1 would fail here too. Escape counts
  // as a refusal.
  expect(answers).toEqual([
    { requestId: "1", isAllowed: true },
    { requestId: "2", isAllowed: false }
  ])
  show(aPrompt("3"))
  await expect.element(dialog).toBeVisible()
  // The same question turned stale takes the dialog away without a click.
  show({ ...aPrompt("3"), stale: true })
  await expect.element(dialog).not.toBeInTheDocument()
})
