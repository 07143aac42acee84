/*
 * Shows the page and the dialog for new bots in the states that a person may meet, from the
 * untouched deck to refusals and a slow start. Each example answers the service calls from a table
 * of its own laid over answers that succeed. Where a state needs clicks, a timer presses the
 * buttons one by one, so the real components get there by themselves.
 */
import { useEffect } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { aKivetList } from "../../../bots/faces/examples/exampleKivets.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { NewChonkDialogHost } from "./dialog/NewChonkDialogHost.tsx"
import { closeNewChonk, openNewChonk } from "./dialog/newChonkOpening.ts"
import { NewChonkPage } from "./NewChonkPage.tsx"

/**
 * A call that gets this answer stays open, which lets the notice of a slow start appear after its
 * 4000 ms.
 */
const never = () => new Promise<never>(() => {})
const hires: BotAnswers = {
  "kivets.list": () => aKivetList(),
  "threads.start": () => ({ kind: "ready" }),
  "kivets.hire": () => ({ botId: OSKA_BOT_ID })
}
const ignore = () => {}

/** Presses what reads like this, one after the other, as soon as it is there. */
function usePresses(labels: readonly RegExp[]): void {
  // The labels must be the same array on each render. A new one would start the effect again and
  // press from the first label on.
  useEffect(() => {
    // Shifted as the presses go, so it has to be a copy: a second mount needs the full list.
    const waiting = [...labels]
    const timer = setInterval(() => {
      const [label] = waiting
      if (!label) return clearInterval(timer)
      // Buttons in an inert part are passed over, as a person couldn't press them either.
      const button = [...document.querySelectorAll("button")].find(
        (element) => label.test(element.textContent) && !element.closest("[inert]")
      )
      if (!button) return undefined
      waiting.shift()
      return button.click()
    }, 50)
    return () => clearInterval(timer)
  }, [labels])
}

/**
 * `presses` is made once per call, outside `Example`, and so stays the same array across renders.
 */
const page = (answers: BotAnswers, presses: readonly RegExp[] = [], frameHeight = 640) => ({
  Example: function Example() {
    usePresses(presses)
    return (
      <ExamplePerson answers={{ ...hires, ...answers }}>
        <NewChonkPage onCancel={ignore} onCreated={ignore} onDescribeToOska={ignore} />
      </ExamplePerson>
    )
  },
  frameHeight
})

const dialog = (answers: BotAnswers, presses: readonly RegExp[] = []) => ({
  Example: function Example() {
    usePresses(presses)
    // The host takes no prop that opens it, so the example opens it from outside, and closes it
    // again when it goes.
    useEffect(() => {
      openNewChonk()
      return closeNewChonk
    }, [])
    return (
      <ExamplePerson answers={{ ...hires, ...answers }}>
        <NewChonkDialogHost onCreated={ignore} onDescribeToOska={ignore} />
      </ExamplePerson>
    )
  },
  frameHeight: 660
})

/**
 * Throws when the call is answered, not when the table is built.
 */
const refuse = (data: Readonly<Record<string, unknown>>) => () => {
  throw refusal(data)
}

export default {
  title: "A new bot",
  examples: {
    Deck: page({}),
    "In own words": page({}, [/Write it yourself/, /When it reports/]),
    Dialog: dialog({}),
    "A blank that is missing": dialog({}, [/^Fill in/, /Take on Scout/]),
    "Name taken": dialog({ "kivets.hire": refuse({ reason: "name_taken" }) }, [/Take on Posty/]),
    "Too many": dialog({ "kivets.hire": refuse({ reason: "too_many_kivets" }) }, [/Take on Posty/]),
    Updating: page({ "kivets.hire": refuse({ code: "SERVICE_UNAVAILABLE" }) }, [/Take on Posty/]),
    "No start": page({ "threads.start": () => ({ kind: "start_failed" }) }, [/Take on Posty/]),
    "Slow start": page({ "threads.start": never }, [/Take on Posty/])
  }
} satisfies GallerySection
