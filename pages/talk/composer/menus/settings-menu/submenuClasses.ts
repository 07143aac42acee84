/**
 * Shared by both layouts, so that a submenu has the same size beside the menu and in its place.
 */
export const submenuClasses =
  "flex max-h-[min(24rem,var(--radix-popper-available-height))] w-82 max-w-[calc(100vw-16px)] flex-col overflow-clip p-0"
