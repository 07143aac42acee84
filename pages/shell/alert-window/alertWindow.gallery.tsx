/*
 * Shows the alert in three shapes, each made from one card by replacing some of its fields.
 * Answers go nowhere.
 */
import type { AlertCard } from "#shared/desktop/alerts/rpc.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { AlertApp } from "./AlertApp.tsx"

const doNothing = (): void => {}

const anAlert: AlertCard = {
  alertId: "disk",
  title: "This disk is almost full",
  body: "1.2 GB are left. Coding sessions stop when there is no space for their files.",
  isDismissable: true,
  actions: [
    { id: "later", label: "Later" },
    { id: "free", label: "Free space", variant: "primary" }
  ]
}

/**
 * Returns a component rather than an element, so each example is drawn only when the gallery
 * renders it.
 */
const show = (alert: AlertCard) => () => (
  <div className="w-90">
    <AlertApp alert={alert} onAnswer={doNothing} />
  </div>
)

/**
 * `OnlyText` leaves out the body and the row of buttons. `LongWords` has a title without a place
 * to break and labels too wide for one row, so both have to wrap.
 */
export default {
  title: "Alert window",
  examples: {
    WithActions: show(anAlert),
    OnlyText: show({ ...anAlert, title: "The meeting has ended", body: "", actions: [] }),
    LongWords: show({
      ...anAlert,
      title: "Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft",
      isDismissable: false,
      actions: [
        { id: "a", label: "Ask me again when the ship has arrived in the harbour" },
        { id: "b", label: "All right", variant: "primary" }
      ]
    })
  }
} satisfies GallerySection
