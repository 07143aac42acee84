/*
 * Lists fields in which people write, each with a path and a way to find it, and opens one of them
 * for a test. openWritingPlace sets what the cloud refuses, loads the path and lets the entry's
 * own find bring up the field, and readField then tells what the field holds.
 */
import type { Locator, Page } from "playwright"
import { codeProjectIds } from "../../stand-ins/cloud/coding/projects/firstProjects.ts"
import type { OskaApp } from "./OskaApp.ts"

/** Something that people write, and the way to it: also after a restart. */
export interface WritingPlace {
  readonly name: string
  readonly path: string
  /** The call that the service refuses, so that the words have only this machine. */
  readonly refused?: string
  readonly find: (page: Page) => Promise<Locator>
}

const findMessage = async (page: Page) => page.getByRole("textbox", { name: "Message" })

export const writingPlaces: readonly WritingPlace[] = [
  { name: "a message", path: "/work", find: findMessage },
  { name: "a message to an agent", path: "/code", find: findMessage },
  {
    name: "a skill",
    path: "/skills/new",
    find: async (page) => page.getByRole("textbox", { name: "Description" })
  },
  {
    name: "a task",
    path: "/tasks",
    // The way to this field leads through a button, so each call presses it again.
    async find(page) {
      await page.getByRole("button", { name: "New task" }).click()
      return page.getByRole("textbox", { name: "What to do" })
    }
  },
  {
    name: "instructions",
    path: `/code/${codeProjectIds.webShop}`,
    refused: "projects.update",
    async find(page) {
      await page.getByRole("tab", { name: "Folders, repositories, instructions" }).click()
      return page.getByRole("textbox", { name: "Instructions" })
    }
  },
  {
    name: "an agent",
    path: "/chat-agents/a6e1c0de-0000-4000-8000-000000000001",
    refused: "agent.update",
    find: async (page) => page.getByRole("textbox", { name: "Instructions" })
  }
]

/** Goes there, and puts the caret at the end. */
export async function openWritingPlace(
  app: OskaApp,
  { path, refused, find }: WritingPlace
): Promise<Locator> {
  const cloud = await app.cloud()
  // Set before the page loads, so that the refusal already holds when the field appears. A place
  // without a refused call passes an empty object.
  await cloud.disturb(refused === undefined ? {} : { path: refused, status: 503 })
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  // Resolved against the current address, so the origin stays and only the path is replaced.
  await page.goto(new URL(path, page.url()).href)
  const field = await find(page)
  await field.press("ControlOrMeta+End")
  return field
}

/**
 * Inputs and text areas have a value. Other editable elements have none, so their visible text is
 * read.
 */
export const readField = async (field: Locator): Promise<string> =>
  (await field.evaluate((element) => "value" in element)) ? field.inputValue() : field.innerText()
