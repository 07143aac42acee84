import { extendTailwindMerge, type ClassNameValue } from "tailwind-merge"

/** Knows the names of our tokens: without them it takes the size "text-ui-sm" for a colour. */
const merge = extendTailwindMerge<"voice">({
  cacheSize: 4000,
  extend: {
    theme: {
      animate: ["settle", "slide-in", "fade-in", "fade-out"],
      container: ["measure"],
      "font-weight": ["regular", "strong"],
      "inset-shadow": ["filled"],
      radius: ["control", "card-md", "dialog"],
      shadow: ["control", "card", "menu", "dialog"],
      spacing: ["hang", "titlebar", "sidebar"],
      text: [
        { ui: ["xs", "sm", "md"], read: ["sm", "md"], title: ["sm", "md", "lg"] },
        "code",
        "display"
      ]
    },
    classGroups: {
      // A colour of ours, although Tailwind has a size of this name.
      "bg-color": [{ bg: ["cover"] }],
      duration: [{ duration: ["fast", "base", "slow"] }],
      voice: [{ voice: ["page", "plain"] }],
      z: [{ z: ["sticky", "dock", "menu", "dialog", "palette", "toast", "tooltip"] }]
    }
  }
})

export type ClassName = ClassNameValue

/** Joins the non-empty class names. Of two that set the same property the later one wins. */
export function cn(...parts: readonly ClassName[]): string {
  return merge(...parts)
}
