import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { Project } from "#shared/service/project.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aProjectWithChats } from "../../../parts/chat-lists/examples/aProjectWithChats.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ExampleProject } from "./examples/ExampleProject.tsx"
import { readProjectInputValues } from "./settings/projectInputValues.ts"
import { ProjectSettings } from "./settings/ProjectSettings.tsx"
import { useProjectChatSettings } from "./settings/useProjectChatSettings.ts"

beforeEach(() => localStorage.clear())

const settings = { "settings.get": () => ({ oskaWorkLocalFolderEnabled: { value: false } }) }

const crossChat = page.getByRole("switch", { name: "Chats know of each other" })

it("leaves the chats apart when the service could not let them know of each other", async () => {
  answerService({
    ...settings,
    "user.session": () => aSession(),
    "project.byId": () => aProjectWithChats([], { crossChatContextEnabled: false }),
    "project.disableCrossChatContext": () => {
      throw new Error("Not now")
    }
  })
  await mount(<ExampleProject View={ProjectSettings} />)
  // Another read of the same project.
  const other = { id: "shop", chatPermission: "read_only" } as const
  const otherKey = procedureUtils.project.byId.queryKey(other)
  queryClient.setQueryData(otherKey, aProjectWithChats([], { crossChatContextEnabled: true }))
  await crossChat.click()
  await expect.element(crossChat).not.toBeChecked()
  await expect.poll(() => queryClient.isMutating()).toBe(0)
  expect(queryClient.getQueryData(otherKey)?.crossChatContextEnabled).toBe(false)

  // It shows the opposite of what was asked, whatever it was before.
  queryClient.setQueryData(procedureUtils.project.byId.queryKey({ id: "shop" }), (project) => ({
    ...project!,
    crossChatContextEnabled: true
  }))
  await crossChat.click()
  await expect.element(crossChat).toBeChecked()
})

it("renames a project when the field is left, and never to nothing", async () => {
  const names: unknown[] = []
  answerService({
    ...settings,
    "user.session": () => aSession(),
    "project.byId": () => aProjectWithChats([]),
    "project.updateOneById": ({ name }: Project) => void names.push(name)
  })
  await mount(<ExampleProject View={ProjectSettings} />)
  const field = page.getByRole("textbox", { name: "Name" })
  await field.fill("  ")
  await userEvent.keyboard("{Enter}")
  await expect.element(field).toHaveValue("The new shop")
  await field.fill("Harbour shop")
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => names).toEqual(["Harbour shop"])
})

function ChooseMode({ settings }: { readonly settings: Readonly<Record<string, unknown>> }) {
  const [, change] = useProjectChatSettings({ id: "shop" })
  return <button onClick={() => change(settings)}>Choose</button>
}

it("keeps a project's other settings when one changes, and ignores what it does not know", async () => {
  expect(readProjectInputValues("shop")).toEqual({})
  for (const settings of [{ mode: "think" }, { tools: { websearch: false } }, { theme: "loud" }]) {
    const leave = await mount(<ChooseMode settings={settings} />)
    await page.getByRole("button", { name: "Choose" }).click()
    leave()
  }
  expect(readProjectInputValues("shop")).toEqual({ mode: "think", tools: { websearch: false } })
  expect(readProjectInputValues("other")).toEqual({})
})
