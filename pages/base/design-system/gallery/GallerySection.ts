import type { ComponentType } from "react"

/**
 * What a `*.gallery.tsx` file beside the components exports as its default. The gallery finds the
 * file by itself, and so does the test that looks at every example.
 */
export interface GallerySection {
  readonly title: string
  /** By the name that stands beside the example. */
  readonly examples: Readonly<Record<string, ComponentType | FramedExample>>
}

/**
 * An example in a small window of its own, for what covers the page or follows the window's width:
 * open dialogs, menus, toasts.
 */
export interface FramedExample {
  readonly Example: ComponentType
  readonly frameHeight: number
  /** Shows a whole window, whose sidebar would hide in a narrow frame. */
  readonly isWindow?: boolean
}
