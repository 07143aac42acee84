import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** Behind the bar over a page: what scrolls under it fades out. */
export function NavigationScrollMaterial() {
  return (
    <div aria-hidden className="pointer-events-none absolute inset-0 -z-10 flex flex-col">
      <div className="flex-1 bg-default" />
      <div className="h-3 bg-default/60 backdrop-blur-[20px] backdrop-saturate-[1.8]" />
    </div>
  )
}

/** Stands for the bar over a page. A new chat has no buttons there yet. */
export function NavigationBarSkeleton({ newChat }: { readonly newChat: boolean }) {
  return (
    <div className="absolute inset-x-0 top-0 isolate z-sticky flex h-12 items-start p-2">
      <NavigationScrollMaterial />
      {!newChat && <SivoSkeleton className="size-7 rounded-control" />}
    </div>
  )
}
