/*
 * Goes through the introduction as a user would and then opens the page again to see that it stays
 * away. The service is played by answers that share one `metadata` variable, so what the first
 * visit marks is what the second one reads.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { ShownMark, UserMetadata } from "#shared/service/userMetadata.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppNavigationLocationStore,
  type AppNavigationActions
} from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { ChatWorkUnificationIntroductionController } from "./ChatWorkUnificationIntroductionController.tsx"

/**
 * The location is a path of the work surface, where the introduction stands.
 */
const store = createAppNavigationLocationStore({ pathname: "/work", queryString: "" })

it("introduces the merged product once", async () => {
  const marks: ShownMark[] = []
  // Starts without any mark, so the announcement is due on the first visit.
  let metadata: UserMetadata = { introductions: {} }
  // Used for both visits; it sets the answers anew but leaves `marks` and `metadata` as they are.
  const open = () => {
    answerService({
      "settings.get": () => ({}),
      "chatWork.isMigrated": () => true,
      "userMetadata.get": () => metadata,
      "userMetadata.markShown": (mark: ShownMark) => {
        marks.push(mark)
        // Keeps the time under the property that was marked, as the next read has to find it
        // there.
        metadata = { introductions: { [mark.property]: new Date().toISOString() } }
        return metadata
      }
    })
    return mount(
      <ExampleAccount>
        <AppNavigationProvider store={store} actions={{} as AppNavigationActions}>
          <ChatWorkUnificationIntroductionController session={aSession()} />
        </AppNavigationProvider>
      </ExampleAccount>
    )
  }
  const leave = await open()
  await expect.element(page.getByRole("img", { name: "Step 1 of 3" })).toBeVisible()
  // Two clicks lead from the first of three steps to the last, where the button has another name.
  await page.getByRole("button", { name: "Next" }).click()
  await page.getByRole("button", { name: "Next" }).click()
  await page.getByRole("button", { name: "Start working" }).click()
  await expect.poll(() => document.querySelector("[role=dialog]")).toBeNull()
  // Exactly one mark: moving through the steps must not write any.
  expect(marks).toEqual([{ domain: "introductions", property: "chatWorkUnificationShownAt" }])

  // The first view has to go before the second is mounted, or both would be on the page.
  leave()
  await open()
  // Waits for the queries to finish. Before that the dialog could be absent merely because nothing
  // is known yet, and the last check would prove nothing.
  await expect.poll(() => queryClient.isFetching()).toBe(0)
  expect(document.querySelector("[role=dialog]")).toBeNull()
})
