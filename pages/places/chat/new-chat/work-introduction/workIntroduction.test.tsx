/*
 * Runs the controller in a browser against answers given by the test. Each test opens it with a
 * list of work chats and the user's metadata, then looks at the dialog, the pushed addresses and
 * the marks sent to the service. The location store and the list of pushed addresses are shared by
 * all tests.
 */
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import type { ShownMark, UserMetadata } from "#shared/service/userMetadata.ts"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { aListChat } from "../../../../parts/chat-lists/examples/aListChat.ts"
import { answerService } from "../../../../service/account/examples/answerService.ts"
import { aSession } from "../../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppNavigationLocationStore,
  type AppNavigationActions
} from "../../../../service/navigation/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { WorkTabIntroductionController } from "./WorkTabIntroductionController.tsx"

const store = createAppNavigationLocationStore({ pathname: "/chat", queryString: "" })
const pushed: string[] = []
/**
 * Only push is there, as the controller uses no other action.
 */
const actions = { push: (href: string) => void pushed.push(href) } as AppNavigationActions

/**
 * The defaults describe somebody to whom the introduction is due; an empty list of chats then
 * opens it.
 */
const open = (chats: readonly object[], metadata: UserMetadata = { introductions: {} }) => {
  const marks: ShownMark[] = []
  answerService({
    "user.session": () => aSession(),
    "settings.get": () => ({ workTabEnabled: { value: true } }),
    "chatWork.isMigrated": () => false,
    "chat.last": () => ({ items: chats }),
    "userMetadata.get": () => metadata,
    "userMetadata.markShown": (mark: ShownMark) => {
      // The mark is recorded before the failure, so the test can see both that it was sent and
      // that the dialog closes without the service's help.
      marks.push(mark)
      throw new Error("Not now")
    }
  })
  const isMounted = mount(
    <ExampleAccount>
      <AppNavigationProvider store={store} actions={actions}>
        <WorkTabIntroductionController />
      </AppNavigationProvider>
    </ExampleAccount>
  )
  return { marks, isMounted }
}

const dialog = page.getByRole("dialog")
// Emptied in place, because actions.push keeps writing to this same array.
beforeEach(() => void pushed.splice(0))

it("introduces work in three steps, and leads there", async () => {
  const { marks } = open([])
  await expect.element(page.getByRole("img", { name: "Step 1 of 3" })).toBeVisible()
  await page.getByRole("button", { name: "Next" }).click()
  await page.getByRole("button", { name: "Next" }).click()
  await page.getByRole("button", { name: "Show me how" }).click()
  expect(pushed).toEqual(["/work?suggestion=onboarding"])
  // Once is enough, also when the service could not note it.
  await expect.element(dialog).not.toBeInTheDocument()
  expect(marks).toEqual([{ domain: "introductions", property: "workTabShownAt" }])
})

// Each row breaks just one of the two conditions: a work chat exists, or the introduction was
// shown before.
it.each([
  { who: "works already", chats: [aListChat()], metadata: { introductions: {} } },
  { who: "has seen it", chats: [], metadata: { introductions: { workTabShownAt: "2026-01-01" } } }
])("leaves those in peace who $who", async ({ chats, metadata }) => {
  await open(chats, metadata).isMounted
  // A missing dialog proves nothing while answers are still coming. So it first waits for at least
  // three queries in the cache, and then until none is fetching.
  await expect.poll(() => queryClient.getQueryCache().getAll().length).toBeGreaterThan(2)
  await expect.poll(() => queryClient.isFetching()).toBe(0)
  await expect.element(dialog).not.toBeInTheDocument()
})
