/*
 * Drives the slash menu and the settings menu of a mounted composer by keys and clicks, and checks
 * which message and agent end up in the form. The service's answers are registered anew before
 * each test, and the skills among them come from two variables that a test may change. mountMenu
 * then mounts the composer and hands back a function that reads the form's values. Query results
 * live in a shared queryClient, so the tests with unusual skills clear it when they are done.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { ChatInput } from "../form/ChatInput.tsx"
import type { ChatInputHandle } from "../form/ChatInputHandle.ts"
import { ChatInputSettingsMenu } from "./ChatInputSettingsMenu.tsx"
import { SlashCommandMenu } from "./SlashCommandMenu.tsx"

const menu = page.getByRole("listbox", { name: "What the message can name" })
/**
 * Exact, so a button whose name merely contains "Agents" or "Skills" is not taken for the entry
 * itself.
 */
const item = (name: string) => page.getByRole("button", { name, exact: true })
const search = page.getByRole("textbox", { name: "Search" })
/**
 * Searches inside the slash menu only, so a row of the same name in another list does not count.
 */
const option = (name: RegExp) => menu.getByRole("option", { name })

const aSkill = (title: string, isEnabled = true) => ({
  skillId: title,
  title,
  description: "",
  isEnabled,
  isOwner: false,
  source: "user",
  version: 1,
  metadata: { sharingScope: "private", latestVersion: 1 },
  attributes: { extra: {} }
})

/**
 * The skills answer reads this and the list below when it is called, not when it is registered. A
 * change within a test therefore counts from the next request on.
 */
let haveSkillsFailed = false
let skills: ReturnType<typeof aSkill>[] = []

beforeEach(() => {
  haveSkillsFailed = false
  // The skill that is switched off stands between the other two, so a menu that kept it would show
  // it and also push "Letters" down by a row.
  skills = [aSkill("Weekly minutes"), aSkill("Old", false), aSkill("Letters")]
  answerService({
    "user.session": () => aSession(),
    "knowledgeBase.access": () => ({ type: "enabled" }),
    "skills.list": () => {
      if (haveSkillsFailed) throw new Error("Out of order")
      return { data: skills }
    },
    "plugins.list": () => ({
      // Its author has drawn the icon wrong.
      plugins: [
        { id: "h", name: "harbour", description: "Berths and minutes", icon: { pixels: 7 } }
      ]
    }),
    "integrations.connectorIntegrations": () => [],
    "agent.list": () => [{ id: "cheese", name: "Cheese letters", description: null }],
    "knowledgeBase.listReaderEntries": () => ({
      entries: [{ type: "page", label: "dairy", path: ["dairy"], description: null }]
    })
  })
})

/**
 * Waits until the text field has focus, since the keys a test sends next go to whatever has it.
 * The result is a function and not the values themselves: each call reads the handle at that
 * moment, so a test sees what its latest keys have done.
 */
async function mountMenu(productType: "chat" | "work" = "chat") {
  const handle: { current: ChatInputHandle | null } = { current: null }
  await mount(
    <ExampleAccount>
      <ChatInput
        ref={handle}
        hasAutoFocus
        onSubmit={() => true}
        tools={<ChatInputSettingsMenu productType={productType} chatVisibility="private" />}
      >
        <SlashCommandMenu productType={productType} chatVisibility="private" />
      </ChatInput>
    </ExampleAccount>
  )
  await expect.element(page.getByRole("textbox")).toHaveFocus()
  return () => handle.current?.getValues()
}

it("puts what is chosen by keys into the text, and Enter sends again after that", async () => {
  const getValues = await mountMenu()
  await userEvent.keyboard("Write /")
  await expect.element(option(/^Weekly minutes/)).toHaveAttribute("aria-selected", "true")
  await expect.element(option(/^Old/)).not.toBeInTheDocument()
  await userEvent.keyboard("min")
  await expect.element(option(/^Letters/)).not.toBeInTheDocument()
  // Plugins are found by their description, after everything else.
  await expect.element(option(/^harbour/)).toBeVisible()
  await expect.element(option(/^Weekly minutes/)).toHaveAttribute("aria-selected", "true")
  // Two rows match "min", Weekly minutes and harbour. The first ArrowDown moves to harbour, the
  // second wraps round to Weekly minutes, and Enter takes that.
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}")
  await expect.element(menu).not.toBeInTheDocument()
  expect(getValues()?.message).toMatchObject([
    { content: "Write " },
    {
      content: {
        subType: "skill",
        selectedValue: "/skills/weekly-minutes/SKILL.md",
        selectedLabel: "Weekly minutes"
      }
    }
  ])
  // With the menu gone, Enter belongs to the composer again. onSubmit returns true, and the sent
  // message leaves an empty one behind, which is what the poll waits for.
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => getValues()?.message).toEqual([])
})

it("follows keys that come faster than the list can be drawn", async () => {
  const getValues = await mountMenu()
  await userEvent.keyboard("/min")
  await expect.element(option(/^harbour/)).toBeVisible()
  const field = page.getByRole("textbox", { name: "Message" }).element()
  // Nothing is awaited between these keys, so the drawn selection can lag behind them. Three steps
  // over two rows go to harbour, Weekly minutes and harbour again; an Enter that relied on the
  // first drawing would take Weekly minutes instead.
  for (const key of ["ArrowDown", "ArrowDown", "ArrowDown", "Enter"]) {
    field.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true }))
  }
  expect(getValues()?.message).toMatchObject([{ content: { selectedLabel: "harbour" } }])
})

it("stays out of the way of paths, of what matches nothing, and after Escape", async () => {
  const getValues = await mountMenu()
  await userEvent.keyboard("See /zzz")
  await expect.element(menu).not.toBeInTheDocument()
  // No row matches "zzz", so there is no menu to catch this Enter and the message is sent.
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => getValues()?.message).toEqual([])
  await userEvent.keyboard("/let")
  await expect.element(option(/^Letters/)).toBeVisible()
  // "Letters" matches and is selected, but Escape closes the menu before Enter comes. Had it
  // stayed open, Enter would have put a chip into the text and the message would not become empty.
  await userEvent.keyboard("{Escape}{Enter}")
  await expect.poll(() => getValues()?.message).toEqual([])
})

it("draws as much of a long list as somebody wants to see", async () => {
  // Skills cached by an earlier test could still count as fresh, and the 400 below would then not
  // be asked for. The clearing at the end keeps them from the tests that follow.
  queryClient.clear()
  skills = Array.from({ length: 400 }, (_, index) => aSkill(`Skill ${index}`))
  await mountMenu()
  await userEvent.keyboard("/")
  await expect.element(option(/^Cheese letters/)).not.toBeInTheDocument()
  await expect.element(option(/^Skill 0/)).toBeVisible()
  // More than 400 rows are on offer, yet only those near the visible part may be in the document.
  // That is also why the agent, which comes after the skills, is absent at first.
  expect(menu.getByRole("option").elements().length).toBeLessThan(100)
  // From the first row ArrowUp wraps round to the last one, so the far end of the list has to be
  // drawn and brought into view.
  await userEvent.keyboard("{ArrowUp}")
  const last = option(/^Cheese letters/)
  await expect.element(last).toHaveAttribute("aria-selected", "true")
  await expect.element(last).toBeVisible()
  queryClient.clear()
})

it("has knowledge where work can use it", async () => {
  const getValues = await mountMenu("work")
  await userEvent.keyboard("/dairy")
  await expect.element(option(/^Dairy/)).toBeVisible()
  // Tab takes the selected row as Enter does. The entry's path ["dairy"] has become the chip's
  // value /knowledge/dairy/KNOWLEDGE.md.
  await userEvent.keyboard("{Tab}")
  expect(getValues()?.message).toMatchObject([
    { content: { subType: "knowledge_topic", selectedValue: "/knowledge/dairy/KNOWLEDGE.md" } }
  ])
})

it("offers to load the skills again", async () => {
  // Set before mounting, so that the first request for the skills already fails.
  haveSkillsFailed = true
  await mountMenu()
  await userEvent.keyboard("/")
  await expect.element(option(/couldn’t be loaded/)).toBeVisible()
  // Switched back before the click, because the click sends the request again and the answer looks
  // at this variable then.
  haveSkillsFailed = false
  await option(/couldn’t be loaded/).click()
  await expect.element(option(/^Letters/)).toBeVisible()
  queryClient.clear()
})

it("lets an agent answer, chosen by keys, and takes it away again", async () => {
  // Wide enough for a list to open beside the menu. The last test uses a width of 400 for the
  // other layout.
  await page.viewport(900, 700)
  const getValues = await mountMenu()
  await userEvent.keyboard("{Tab}{Enter}")
  await expect.element(item("Agents")).toHaveFocus()
  await expect.element(item("Oska itself")).toHaveAttribute("aria-pressed", "true")
  await userEvent.keyboard("{ArrowUp}{ArrowDown}")
  await expect.element(item("Agents")).toHaveFocus()
  // Moving onto an entry is enough to open its list; no Enter is needed here.
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(item("Connectors")).toHaveAttribute("aria-expanded", "true")
  // ArrowRight goes from the entry into the search field of its list, and ArrowLeft leads back to
  // the same entry.
  await userEvent.keyboard("{ArrowUp}{ArrowRight}")
  await expect.element(search).toHaveFocus()
  await userEvent.keyboard("{ArrowLeft}")
  await expect.element(item("Agents")).toHaveFocus()
  await userEvent.keyboard("{ArrowRight}chee{ArrowDown}{ArrowDown}{Enter}")
  await expect.element(page.getByRole("textbox", { name: "Message" })).toHaveFocus()
  expect(getValues()?.agent).toEqual({ is: "wendle-agent", id: "cheese" })
  // The chosen agent is shown as a button with its name, and clicking that sets the form's agent
  // back to null.
  await page.getByRole("button", { name: "Cheese letters" }).click()
  expect(getValues()?.agent).toBeNull()
})

it("shows a list in the menu's place where there is no room beside it", async () => {
  await page.viewport(400, 700)
  const getValues = await mountMenu()
  // The menu begins with Agents, Connectors and Skills, so two steps down reach Skills. Enter then
  // puts its list where the menu was.
  await userEvent.keyboard("{Tab}{Enter}{ArrowDown}{ArrowDown}{Enter}")
  await expect.element(search).toHaveFocus()
  await userEvent.keyboard("{ArrowLeft}")
  await expect.element(item("Skills")).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}")
  expect(getValues()?.message).toMatchObject([{ content: { selectedLabel: "Letters" } }])
})
