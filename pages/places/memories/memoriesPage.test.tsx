import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../base/keybindings/index.ts"
import { installTelemetrySink } from "../../base/telemetry/index.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { aMemory, answerMemories } from "./examples/answerMemories.ts"
import { MemoriesPage } from "./MemoriesPage.tsx"
import { Storage } from "./storage/Storage.tsx"

beforeEach(() => page.viewport(1100, 800))

const open = () =>
  mount(
    <ExampleAccount>
      <SivoKeybindingProvider>
        <MemoriesPage />
        <SivoInternalToaster />
      </SivoKeybindingProvider>
    </ExampleAccount>
  )

/** Gives the events that are recorded from now on. */
function recordEvents(): readonly unknown[] {
  const events: unknown[] = []
  installTelemetrySink({ report() {}, track: (name, fields) => events.push([name, fields]) })
  return events
}

const rows = () =>
  page
    .getByRole("row")
    .elements()
    .flatMap((row) => row.getAttribute("data-row-id") ?? [])

const memories = [
  aMemory(),
  aMemory({ id: "short", content: "prefers short answers", createdAt: new Date("2026-11-20") })
]

it("adds a memory, corrects it, and forgets all of them", async () => {
  const events = recordEvents()
  answerMemories({ memories })
  await open()
  await expect.poll(rows).toEqual(["short", "dairy"])

  await page.getByRole("button", { name: "Add a memory" }).click()
  const dialog = page.getByRole("dialog")
  const save = dialog.getByRole("button", { name: "Add", exact: true })
  await userEvent.fill(dialog.getByRole("textbox"), "  ")
  await save.click()
  await expect.element(dialog.getByText("Write what to remember.")).toBeVisible()
  await userEvent.fill(dialog.getByRole("textbox"), "lives in Bergen ")
  await save.click()
  await expect.poll(rows).toEqual(["lives in Bergen", "short", "dairy"])

  await page.getByRole("button", { name: "Edit “lives in Bergen”" }).click()
  await userEvent.fill(dialog.getByRole("textbox"), "lives in Oslo")
  await dialog.getByRole("button", { name: "Save" }).click()
  await expect.element(page.getByText("Lives in Oslo")).toBeVisible()

  await page.getByRole("checkbox", { name: "Select all" }).click()
  await page.getByRole("button", { name: "Delete", exact: true }).click()
  await expect.element(page.getByText("Delete 3 memories?")).toBeVisible()
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click()
  await expect.element(page.getByText("Nothing is remembered yet")).toBeVisible()
  expect(events).toEqual([
    [
      "memory.created",
      {
        infer: false,
        count: 1,
        ids: ["lives in Bergen"],
        categories: ["work"],
        events_distribution: { add: 1, delete: 0, none: 0, update: 0 }
      }
    ],
    ["memory.deleted", { all: true, count: 3, ids: ["lives in Bergen", "dairy", "short"] }]
  ])
})

it("keeps what the service does not change, and what was typed", async () => {
  answerMemories({ memories, refuses: true, isOn: false })
  await open()
  await expect.element(page.getByText("Memories are off")).toBeVisible()
  await page.getByRole("button", { name: "Delete “works in a dairy”" }).click()
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click()
  await expect.element(page.getByText("That couldn’t be deleted. Try again.")).toBeVisible()
  expect(rows()).toEqual(["short", "dairy"])
  await page.getByRole("button", { name: "Edit “works in a dairy”" }).click()
  await userEvent.fill(page.getByRole("textbox"), "runs a dairy")
  await page.getByRole("button", { name: "Save" }).click()
  await expect.element(page.getByText("That couldn’t be saved. Try again.")).toBeVisible()
  await expect.element(page.getByRole("textbox")).toHaveValue("runs a dairy")
})

it.each([
  { width: 5, opacities: ["1"] },
  { width: 60, opacities: ["1", "1", "0.1", "0.1"] }
])("fills the storage of $width px with blocks", async ({ width, opacities }) => {
  await mount(
    <div style={{ width }}>
      <Storage used={0.3} label="Storage" text="30%" />
    </div>
  )
  await expect.poll(readOpacities).toEqual(opacities)
})

const readOpacities = () =>
  Array.from(
    page.getByRole("meter").element().children,
    (block) => (block as HTMLElement).style.opacity
  )
