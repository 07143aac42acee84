/*
 * Draws a small form that keeps the typed address in its own state until it is applied or given
 * up. Enter and the button both go through the form's submit, Escape through onCancel.
 */
import { useState } from "react"
import { SivoButton, SivoInput } from "../../base/design-system/index.ts"

export interface LinkAddressFieldProps {
  readonly labels: { readonly address: string; readonly apply: string }
  readonly onApply: (address: string) => void
  readonly onCancel: () => void
}

/** Asks in a menu above the selection where it is to lead. */
export function LinkAddressField({ labels, onApply, onCancel }: LinkAddressFieldProps) {
  const [address, setAddress] = useState("")
  return (
    <form
      className="flex items-center gap-1"
      onSubmit={(event) => {
        // Else the browser would send the form and load a page.
        event.preventDefault()
        event.stopPropagation()
        // Handed on as typed, even when empty, so onApply has to deal with that.
        onApply(address)
      }}
    >
      <SivoInput
        autoFocus
        value={address}
        placeholder="https://"
        aria-label={labels.address}
        className="w-60"
        onChange={(event) => setAddress(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== "Escape") return
          // Keeps the key from handlers further up, which may have a use for Escape themselves.
          event.stopPropagation()
          onCancel()
        }}
      />
      <SivoButton type="submit" variant="secondary" size="sm">
        {labels.apply}
      </SivoButton>
    </form>
  )
}
