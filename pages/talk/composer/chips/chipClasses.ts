/** A word with a coloured ground, which may break like any other. */
export const chipClasses =
  "cursor-default rounded-xs bg-state-brand box-decoration-clone px-1 py-px text-brand"
