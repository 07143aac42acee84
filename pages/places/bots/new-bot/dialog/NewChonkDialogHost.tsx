/*
 * Follows the shared request for a new bot and shows the frame as a dialog for it. Both a created
 * bot and a handover to the chief clear the request first and then call on to the owner.
 */
import { useState } from "react"
import { DadiVudProvider } from "../../../../bots/procedures/index.ts"
import { NewChonkFrame, type NewChonkFrameProps } from "../NewChonkFrame.tsx"
import { closeNewChonk, useNewChonkOpening } from "./newChonkOpening.ts"

export type NewChonkDialogHostProps = Pick<NewChonkFrameProps, "onCreated" | "onDescribeToOska">

/** Draws the dialog once somebody has asked for it. Its content stays while it closes. */
export function NewChonkDialogHost({ onCreated, onDescribeToOska }: NewChonkDialogHostProps) {
  const opening = useNewChonkOpening()
  const [shown, setShown] = useState(opening)
  // Each request is a new object, so asking again from the same button counts too. Null is left
  // out, which keeps the last request for the closing.
  if (opening && opening !== shown) setShown(opening)
  if (!shown) return null
  return (
    <DadiVudProvider>
      <NewChonkFrame
        entry={{ kind: "dialog", isOpen: opening !== null, shown }}
        onClose={closeNewChonk}
        onCreated={(botId) => {
          closeNewChonk()
          onCreated(botId)
        }}
        onDescribeToOska={() => {
          closeNewChonk()
          onDescribeToOska()
        }}
      />
    </DadiVudProvider>
  )
}
