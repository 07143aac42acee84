/*
 * Draws a small app window with plain elements instead of an image. Both variants share one frame
 * and differ only in what they put into its title bar.
 */
import type { ReactNode } from "react"
import { SivoCustomColorLogo } from "../../../base/design-system/index.ts"

/** A window of the app with the buttons that windows have on a Mac. */
export function MacHeroArt() {
  // The class names also serve as keys, so no two buttons may have the same colour.
  const buttons = ["bg-basic-red-accent", "bg-basic-yellow-accent", "bg-basic-green-accent"]
  return (
    <WindowArt
      titleBar={buttons.map((colour) => (
        <span key={colour} className={`size-2.5 rounded-full ring-1 ring-darker ${colour}`} />
      ))}
    />
  )
}

/** The same with those of Windows. */
export function WindowsHeroArt() {
  // One path draws all three signs: a line, a square and a cross. The automatic margin pushes them
  // to the far end of the bar, and `currentColor` takes their colour from the text class.
  return (
    <WindowArt
      titleBar={
        <svg
          viewBox="0 0 60 10"
          className="ms-auto h-2.5 text-muted"
          fill="none"
          stroke="currentColor"
        >
          <path d="M1 5h8M26 1h8v8h-8zM51 1l8 8M59 1l-8 8" />
        </svg>
      }
    />
  )
}

function WindowArt({ titleBar }: { readonly titleBar: ReactNode }) {
  // The direction is fixed, so the buttons stay on their side of the window on a page that reads
  // from right to left.
  return (
    <div dir="ltr" className="grid h-44 place-items-center overflow-hidden rounded-card-md bg-desk">
      <div className="flex h-28 w-48 flex-col overflow-hidden rounded-card-md bg-card shadow-card ring-1 ring-darker">
        <div className="flex h-6 items-center gap-1.5 bg-muted px-2.5">{titleBar}</div>
        <div className="grid flex-1 place-items-center">
          <SivoCustomColorLogo color="text-brand" className="h-9 w-auto" />
        </div>
      </div>
    </div>
  )
}
