/**
 * Draws a small return-key cap as decoration, hidden from screen readers.
 */
export const EnterKey = () => (
  <kbd
    aria-hidden
    className="grid size-4 place-items-center rounded-[3px] font-sans text-ui-xs leading-none ring-1 ring-current/40"
  >
    ↵
  </kbd>
)
