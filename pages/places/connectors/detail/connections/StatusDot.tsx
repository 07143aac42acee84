/**
 * Draws the coloured dot for a credential's state, hidden from screen readers because the row also
 * gives the state as text.
 */
export type CredentialTone = "valid" | "needsAttention"

export const StatusDot = ({ tone }: { readonly tone: CredentialTone }) => (
  <span
    aria-hidden
    className={`size-2 shrink-0 rounded-full ${
      tone === "valid" ? "bg-basic-green-strong" : "bg-basic-orange-strong"
    }`}
  />
)
