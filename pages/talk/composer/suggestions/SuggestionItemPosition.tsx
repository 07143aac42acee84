/** The key that takes an option. */
export const SuggestionItemPosition = ({ position }: { readonly position: number }) => (
  <span
    aria-hidden
    data-slot="shortcut"
    className="grid size-4.5 shrink-0 place-items-center rounded-xs bg-muted text-ui-xs text-subtle"
  >
    {position}
  </span>
)
