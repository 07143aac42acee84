import { tv } from "../kit/tv.ts"

/**
 * The look of a text, also for elements that are no text component. What is not said is inherited:
 * so a text in a tooltip or a menu item takes the colour and size of its place.
 */
export const typographyVariants = tv({
  variants: {
    size: {
      "2xs": "text-ui-xs leading-3.5",
      xs: "text-ui-xs",
      sm: "text-ui-sm",
      default: "text-ui-md",
      lg: "text-title-sm",
      xl: "text-title-md",
      "2xl": "text-title-lg",
      "4xl": "text-display"
    },
    variant: {
      default: "text-default",
      muted: "text-muted",
      subtle: "text-subtle",
      hint: "text-subtle",
      destructive: "text-danger",
      success: "text-success",
      inverted: "text-inverted-default"
    },
    weight: {
      normal: "font-normal",
      medium: "font-medium",
      semibold: "font-semibold",
      bold: "font-bold"
    },
    // Fira Code is large for its size: this brings its letters down to those around them.
    font: { mono: "font-mono [font-size-adjust:0.49] [font-variant-ligatures:none]" },
    align: { center: "text-center" },
    truncate: { true: "block min-w-0 truncate" },
    italic: { true: "italic" }
  }
})
