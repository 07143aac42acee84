import type { ServiceSettings } from "#shared/service/settings.ts"

export interface AppCustomLogoProps {
  /** SVG pictures for light and dark surroundings, as base64. */
  readonly logo: NonNullable<ServiceSettings["customLogo"]["value"]>
}

/** An organization's own sign, as large as its place. As a picture its scripts and links do nothing. */
export function AppCustomLogo({ logo: { light, dark } }: AppCustomLogoProps) {
  return (
    <>
      <img {...picture(light)} className="size-full object-contain dark:hidden" />
      <img {...picture(dark)} className="hidden size-full object-contain dark:block" />
    </>
  )
}

const picture = (svg: string) => ({
  src: `data:image/svg+xml;base64,${svg}`,
  alt: "",
  draggable: false
})
