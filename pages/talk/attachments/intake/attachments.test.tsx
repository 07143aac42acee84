/*
 * Exercises `Attachments` in a browser page, from attached files to the notices and chip states
 * that come of them. The service's answer and the desktop upload are faked, and each fake upload
 * lands in a shared list through which a test reports progress or ends it by hand. The first test
 * attaches only files that are refused, so the second can count uploads from zero.
 */
import { beforeAll, expect, it } from "vitest"
import { page } from "vitest/browser"
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import type { UploadResult } from "#shared/desktop/storage-transfer/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import type { ChatInputFile } from "../../composer/index.ts"
import { t } from "../fixtures/englishTexts.ts"
import { getSupportedFiles, restrictSupportedFiles } from "../kinds/supportedFiles.ts"
import { Attachments, type AttachOptions } from "./Attachments.ts"

const options: AttachOptions = {
  supported: restrictSupportedFiles(getSupportedFiles({}), { attachmentAcceptsAnyFile: false }),
  aipEnabled: false,
  getMaxFileSizeBytes: async () => 1000,
  failureContext: {},
  t
}

/** What the main process was asked to send, and what ends each upload. */
const uploads: {
  readonly finish: (result: UploadResult) => void
  readonly tell: (loaded: number, total: number) => void
}[] = []

beforeAll(() => {
  answerService({
    "file.createUploads": () => [
      {
        uploadUrl: "https://storage/a",
        headers: {},
        storageUrl: "https://storage/a",
        previewUrl: "/a"
      }
    ]
  })
  const desktopAPI: Partial<DesktopAPI> = {
    uploadToStorage(_request, tell) {
      // The promise settles only once, so whichever of `finish` and `cancel` comes first decides
      // how the upload ended.
      const { promise: result, resolve: finish } = Promise.withResolvers<UploadResult>()
      uploads.push({ finish, tell })
      return { result, cancel: () => finish({ type: "canceled" }) }
    }
  }
  Object.assign(window, { desktopAPI })
})

it("tells of many refused files in one notice that counts them", async () => {
  await mount(<SivoInternalToaster />)
  const files = Array.from({ length: 30 }, (_, index) => new File(["x"], `boat-${index}.xyz`))
  const attachments = new Attachments()
  const shown = attachments.attach(files, [], options)
  await expect.element(page.getByText("30 files were not attached")).toBeVisible()
  // Three files are named and the others counted: 30 - 3 = 27. The last one given is among those
  // named.
  await expect.element(page.getByText(/^“boat-29.xyz” is of a kind/)).toBeVisible()
  await expect.element(page.getByText("And 27 more")).toBeVisible()
  expect(page.getByText(/boat-/).elements()).toHaveLength(3)
  // Refused files leave no chip behind, though `attach` returned one for them at first.
  expect(attachments.bringUpToDate(shown)).toEqual([])
})

it("stops with its chip, begins anew when undo brings that back, and needs no composer", async () => {
  const attachments = new Attachments()
  const shown = attachments.attach([new File(["hello"], "a.txt")], [], options)
  const state = () =>
    attachments.bringUpToDate(shown).map((file) => "upload" in file && file.upload)
  const [{ localAttachmentId }] = shown as [Extract<ChatInputFile, { is: "local-file" }>]

  // The file is checked asynchronously before its upload starts, so the list has to be polled.
  await expect.poll(() => uploads.length).toBe(1)
  uploads[0]?.tell(3, 6)
  expect(state()).toEqual([{ status: "uploading", progress: 50 }])
  // Cancelling ends the first upload as `canceled`. Resuming must ask for a second one, so the
  // list grows to 2 and the chip follows `uploads[1]` from here on.
  attachments.cancel(localAttachmentId)
  attachments.resume(localAttachmentId)
  await expect.poll(() => uploads.length).toBe(2)
  uploads[1]?.finish({ type: "completed", status: 201 })
  await expect.poll(state).toMatchObject([
    {
      status: "uploaded",
      reference: { storageUrl: "https://storage/a" },
      preview: { url: "/a" }
    }
  ])
  // Too late to be stopped: it stays what it is.
  attachments.cancel(localAttachmentId)
  expect(state()).toMatchObject([{ status: "uploaded" }])
})
