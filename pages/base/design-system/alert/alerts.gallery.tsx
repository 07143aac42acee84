/*
 * Shows alerts in the gallery: one example has the three statuses below each other, the other has
 * buttons. The functions are exported in shorthand, so their names are also the keys of the
 * examples.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoAlert } from "./SivoAlert.tsx"

/**
 * The first has neither a status nor children: it shows the default, "info", and a title alone.
 */
function Statuses() {
  return (
    <SivoFlex direction="column" gap={3} className="max-w-120">
      <SivoAlert title="The milk lorry comes on Thursday this week" />
      <SivoAlert status="warning" title="You are offline">
        What you write is kept and sent later.
      </SivoAlert>
      <SivoAlert status="danger" title="The cold room is at 11 °C">
        Close the door, then move the soft cheese.
      </SivoAlert>
    </SivoFlex>
  )
}

/**
 * Text and actions are plain siblings here; the alert itself sorts them.
 */
function Actions() {
  return (
    <SivoAlert status="warning" title="This route has no driver on Friday" className="max-w-120">
      The dairy in Solheim waits for its cheese until noon.
      <SivoAlert.PrimaryAction>Ask Marit</SivoAlert.PrimaryAction>
      <SivoAlert.SecondaryAction>Leave it out</SivoAlert.SecondaryAction>
    </SivoAlert>
  )
}

export default { title: "Alerts", examples: { Statuses, Actions } } satisfies GallerySection
