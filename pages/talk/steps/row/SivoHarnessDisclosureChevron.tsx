import { cn, IconChevronRightSm } from "../../../base/design-system/index.ts"

/** Comes into sight with the pointer or the focus, and turns when its row opens. */
export function SivoHarnessDisclosureChevron({ open }: { readonly open: boolean }) {
  return (
    <IconChevronRightSm
      size={14}
      aria-hidden
      className={cn(
        "shrink-0 -translate-x-1 opacity-0 transition-[opacity,translate,rotate] duration-200 ease-out",
        "group-hover/trigger:translate-x-0 group-hover/trigger:opacity-60",
        "group-focus-visible/trigger:translate-x-0 group-focus-visible/trigger:opacity-60",
        "motion-reduce:translate-x-0 motion-reduce:transition-none",
        open && "rotate-90 rtl:-rotate-90"
      )}
    />
  )
}
