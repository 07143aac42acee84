/*
 * Follows a launch command from typing through saving to reset, and checks field and store side by
 * side. The store is read directly, outside React.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { oskaAppServerLaunchCommandStore } from "#shared/desktop/code-settings/launchCommand.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { AppServerLaunchCommandSetting } from "./AppServerLaunchCommandSetting.tsx"

it("keeps another program for agents, and goes back to the app's own", async () => {
  const store = getLocalSyncedStore(oskaAppServerLaunchCommandStore)
  await mount(<AppServerLaunchCommandSetting />)
  const field = page.getByRole("textbox", { name: "Program that runs agents" })
  await userEvent.fill(field, " /opt/agent --verbose ")
  // Typing alone leaves the store as it was.
  expect(store.getItem()).toBe("")
  await userEvent.keyboard("{Enter}")
  // The blanks typed at both ends are gone, as the field now shows what was saved.
  await expect.element(field).toHaveValue("/opt/agent --verbose")
  expect(store.getItem()).toBe("/opt/agent --verbose")
  await userEvent.click(page.getByRole("button", { name: "Use Oska’s own" }))
  await expect.element(field).toHaveValue("")
  // After a reset the store reads as empty again, just as before the first save.
  expect(store.getItem()).toBe("")
})
