import { kivetAvatarTheme, type ColourWay } from "../themes.ts"

/** A colour way, as small as it can be told from others. */
export function WaySwatch({ way }: { readonly way: ColourWay }) {
  const { fill, outline } = kivetAvatarTheme(way)
  return (
    <span
      aria-hidden
      className="block size-5 rounded-[3px]"
      style={{ backgroundColor: fill, boxShadow: `inset 0 0 0 3px ${outline}` }}
    />
  )
}
