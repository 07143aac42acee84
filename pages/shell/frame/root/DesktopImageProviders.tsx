import type { ReactNode } from "react"
import {
  IconImageUrlProvider,
  ImageRendererProvider,
  type ImageProps
} from "../../../base/design-system/index.ts"

export function DesktopImageProviders({ children }: { readonly children: ReactNode }) {
  return (
    <ImageRendererProvider renderer={renderDesktopImage}>
      <IconImageUrlProvider resolve={desktopImageUrl}>{children}</IconImageUrlProvider>
    </ImageRendererProvider>
  )
}

/** Nothing between the app and its pictures makes smaller ones: each comes as it is. */
function renderDesktopImage({
  src,
  alt,
  width,
  height,
  className,
  "aria-hidden": isHidden
}: ImageProps) {
  return (
    <img
      {...{ src, alt, width, height, className }}
      aria-hidden={isHidden}
      decoding="async"
      draggable={false}
    />
  )
}

/** The app's page loads pictures over secure connections only. */
function desktopImageUrl(url: string): string {
  return url.replace(/^http:/i, "https:")
}
