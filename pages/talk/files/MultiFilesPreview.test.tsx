/*
 * Mounts the previews in a browser, clicks the button that saves a picture and checks the file
 * name of the download.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerForExamples } from "../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../service/account/examples/ExampleAccount.tsx"
import { MultiFilesPreview } from "./MultiFilesPreview.tsx"

it("saves a picture among the files of a message under its own name", async () => {
  answerForExamples()
  const saved: string[] = []
  // Stands in for the click on the download link, so that no file is written and its `download`
  // attribute can be read.
  const click = vi.spyOn(HTMLAnchorElement.prototype, "click").mockImplementation(function (
    this: HTMLAnchorElement
  ) {
    saved.push(this.download)
  })
  const url = "data:image/png;base64,iVBORw0KGgo="
  await mount(
    <ExampleAccount>
      <MultiFilesPreview
        files={[{ name: "Cold room.png", type: "image/png", url }]}
        onOpen={() => false}
      />
    </ExampleAccount>
  )
  await page.getByRole("button", { name: "Save the picture" }).click()
  // Polls, because the picture is read asynchronously after the click.
  await expect.poll(() => saved).toEqual(["Cold room.png"])
  click.mockRestore()
})
