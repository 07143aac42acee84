import { glide } from "../kit/glide.ts"
import { watchRowPlaces } from "../kit/watchRowPlaces.ts"

/** Marks the items of a list that glide to their new places when others come, go or change order. */
export const GLIDING_ITEM_ATTRIBUTE = "data-glides"

export const glideItems = (list: HTMLElement): (() => void) =>
  watchRowPlaces(
    list,
    (item) => item.hasAttribute(GLIDING_ITEM_ATTRIBUTE),
    (before, now) => {
      for (const [item, top] of now) glide(item, 0, (before.get(item) ?? top) - top, "base")
    }
  )
