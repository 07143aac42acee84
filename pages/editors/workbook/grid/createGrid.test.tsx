/*
 * Mounts the app's toaster and a workbook in a browser, then checks that a toast shows up once and
 * that a value stored through the grid's storage service creates no IndexedDB database.
 */
import { ILocalStorageService } from "@univerjs/core"
import { expect, it, onTestFinished } from "vitest"
import { page } from "vitest/browser"
import { writeWorkbook } from "../../../../engines/spreadsheet/fixtures/writeWorkbook.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster, toast } from "../../../base/design-system/index.ts"
import { mountForTest } from "../mount/fixtures/mountForTest.ts"
import { getGridService } from "../univer/renderUnit.ts"

it("leaves toasts to the app, and nothing in the browser for the next person", async () => {
  await mount(<SivoInternalToaster />)
  const { promise, resolve } = Promise.withResolvers<void>()
  const { mounted } = await mountForTest(writeWorkbook(), { listener: { onRendered: resolve } })
  onTestFinished(() => mounted.dispose())
  await promise
  toast.info("In your downloads")
  await page.getByText("In your downloads").click()
  // The grid has a place for its own by now.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(page.getByText("In your downloads").elements()).toHaveLength(1)

  // Taken once the grid has rendered, so databases that were there already don't matter: only the
  // write that follows is tested.
  const before = await indexedDB.databases()
  await getGridService(mounted.api, ILocalStorageService).setItem("last formats", ["0.0"])
  expect(await indexedDB.databases()).toEqual(before)
})
