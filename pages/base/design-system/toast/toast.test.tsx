import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoInternalToaster } from "./SivoInternalToaster.tsx"
import { toast } from "./toast.tsx"

it("shows a toast until it is dismissed by its name or its button", async () => {
  await mount(<SivoInternalToaster />)
  toast.loading("Exporting", { id: "export", duration: Infinity })
  await expect.element(page.getByText("Exporting")).toBeVisible()
  toast.dismiss("export")
  await expect.element(page.getByText("Exporting")).not.toBeInTheDocument()

  toast.success({ title: "Moved", actions: [{ children: "Undo" }] })
  await expect.element(page.getByRole("button", { name: "Undo" })).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: "Close" }))
  await expect.element(page.getByText("Moved")).not.toBeInTheDocument()
})

it("refuses content that it cannot show", () => {
  expect(() => toast(404 as unknown as string)).toThrow("A toast takes a text or a record")
})

const topOf = (title: string): number => page.getByText(title).element().getBoundingClientRect().top

const getHeight = (): number => topOf("Third") - topOf("First")

it("makes room for what opens while the pointer is among the toasts", async () => {
  await mount(
    <>
      <SivoInternalToaster />
      <button type="button">In the dialog</button>
    </>
  )
  for (const title of ["First", "Second", "Third"]) toast(title, { duration: Infinity })
  await expect.element(page.getByText("Third")).toBeVisible()
  await userEvent.hover(page.getByText("Third"))
  await expect.poll(getHeight).toBeGreaterThan(60)
  page.getByRole("button", { name: "In the dialog" }).element().focus()
  await expect.poll(getHeight).toBeLessThan(40)
  toast.dismiss()
})
