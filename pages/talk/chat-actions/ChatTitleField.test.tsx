/*
 * Checks that Enter in an untouched field reports null although the title has changed since it
 * opened.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../service/account/examples/answerService.ts"
import { ChatTitleField } from "./ChatTitleField.tsx"

it("keeps the title that the service finds while somebody has the field open", async () => {
  answerService({})
  const onClose = vi.fn<(title: string | null) => void>()
  function Field() {
    const [title, setTitle] = useState("First words")
    return (
      <>
        <ChatTitleField title={title} onClose={onClose} />
        <button
          type="button"
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => setTitle("Tides")}
        >
          Find
        </button>
      </>
    )
  }
  await mount(<Field />)
  // The button prevents the default of mousedown, so the field keeps the focus. A blur would close
  // it first, with false for isByKey.
  await page.getByRole("button").click()
  await userEvent.keyboard("{Enter}")
  // The value is still "First words", as at the opening, so it counts as unchanged beside "Tides".
  expect(onClose).toHaveBeenCalledWith(null, true)
})
