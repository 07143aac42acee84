/** Stands at the end of the active row: what the Enter key does. */
export function EnterHint({ label }: { readonly label?: string }) {
  return (
    <span aria-hidden className="shrink-0 text-ui-xs text-subtle">
      {label ? `${label} ↵` : "↵"}
    </span>
  )
}
