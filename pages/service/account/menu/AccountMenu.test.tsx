/*
 * Runs the account menu in a browser against a made-up service with 35 workspaces in pages of ten.
 * The tests open the workspace list, then read, search and switch in it. The toaster is mounted
 * beside the menu because a failed switch is told there.
 */
import { beforeEach, expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { Workspace } from "#shared/service/workspace.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { aClientEnv } from "../examples/aClientEnv.ts"
import { answerService } from "../examples/answerService.ts"
import { aSession } from "../examples/aSession.ts"
import { ExampleAccount } from "../examples/ExampleAccount.tsx"
import { AccountMenu } from "./AccountMenu.tsx"

/**
 * 35 workspaces make four pages, the last with five rows.
 */
const pageSize = 10
const workspaces = Array.from({ length: 35 }, (_, index): Workspace => ({
  id: `w${index}`,
  name: `Room ${index}`,
  icon: null,
  isDefault: index === 0
}))

interface Search {
  readonly query?: string
  readonly cursor: number
}

/** A page of the workspaces that the service does not give. */
let missingPage: number | null
// Installing the answers also clears the query cache, so pages loaded by one test do not reach the
// next.
beforeEach(() => {
  missingPage = null
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "workspace.search": ({ query = "", cursor }: Search) => {
      // Read at each call, so a test can let the page fail first and succeed later.
      if (cursor === missingPage) throw new Error("no answer")
      const found = workspaces.filter(({ name }) => name.includes(query))
      // Cursors count from 1: cursor 2 gives the rows 10 to 19.
      const items = found.slice((cursor - 1) * pageSize, cursor * pageSize)
      // Cursor 3 ends at 30, below 35, and names cursor 4. That one ends at 40 and names none,
      // which ends the list.
      return cursor * pageSize < found.length ? { items, nextCursor: cursor + 1 } : { items }
    }
  })
})

const mountMenu = (switchWorkspace: (id: string) => Promise<void>, onSwitched: () => void) =>
  mount(
    <>
      <ExampleAccount>
        <AccountMenu
          switchOrganization={async () => true}
          switchWorkspace={switchWorkspace}
          onContextSwitchSuccess={onSwitched}
        />
      </ExampleAccount>
      <SivoInternalToaster />
    </>
  )

async function openWorkspaces() {
  await page.getByRole("button", { name: "Account of Nora Lindqvist" }).click()
  await page.getByTitle("Change workspace").click()
}

it("loads a long list while it is read, finds a workspace by its name, and goes there", async () => {
  const went: string[] = []
  const onSwitched = vi.fn()
  await mountMenu(async (id) => void went.push(id), onSwitched)
  await openWorkspaces()
  await expect.element(page.getByRole("option", { name: "Room 9" })).toBeInTheDocument()
  // Each try scrolls to the last row there is, which brings the end of the list into view and asks
  // for the next page. Several pages must come in turn, hence the longer limit.
  await vi.waitFor(() => {
    page.getByRole("option").elements().at(-1)?.scrollIntoView()
    expect(page.getByRole("option").elements().length).toBe(35)
  }, 10_000)
  // Goes to whatever has the focus, so this also checks that scrolling has not taken it from the
  // search field.
  await userEvent.keyboard("Room 34")
  await vi.waitFor(() => expect(page.getByRole("option").elements().length).toBe(1))
  // Nothing was marked by hand: the one row left is chosen because the list falls back to its
  // first.
  await userEvent.keyboard("{Enter}")
  await vi.waitFor(() => expect(onSwitched).toHaveBeenCalledOnce(), 5000)
  expect(went).toEqual(["w34"])
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
})

it("says that the rest of a long list did not come, and loads it at a press", async () => {
  missingPage = 2
  await mountMenu(async () => {}, vi.fn())
  await openWorkspaces()
  const retry = page.getByRole("alert").getByRole("button")
  await expect.element(retry).toBeVisible()
  // The first page stays readable above the failure.
  await expect.element(page.getByRole("option", { name: "Room 9" })).toBeInTheDocument()
  // Must come before the press, or the retry would fail again.
  missingPage = null
  await retry.click()
  await expect.element(page.getByRole("option", { name: "Room 19" })).toBeInTheDocument()
})

it("says that the person is still where they were when the switch fails", async () => {
  const onSwitched = vi.fn()
  await mountMenu(async () => {
    throw new Error("no answer")
  }, onSwitched)
  await openWorkspaces()
  await page.getByRole("option", { name: "Room 3" }).click()
  await expect.element(page.getByText(/^You are still in the same workspace/)).toBeVisible()
  expect(onSwitched).not.toHaveBeenCalled()
  // The menu is still open, so another place can be chosen at once.
  await expect.element(page.getByRole("option", { name: "Room 3" })).toBeVisible()
})
