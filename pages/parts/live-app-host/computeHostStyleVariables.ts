/*
 * Reads the design's CSS variables from the page and hands them on under the names that the
 * protocol gives them. Each entry of the table is resolved against the computed style of the body,
 * names without a value are gathered into one log entry, and the rest become the returned object.
 * Nothing is cached, so a caller must call again after the theme has changed, once the page has
 * its new colours.
 */
import type { McpUiStyles, McpUiStyleVariableKey } from "@modelcontextprotocol/ext-apps/app-bridge"
import { logFailure } from "../../base/telemetry/index.ts"

/** Names of the protocol, and the tokens of the design that say the same. */
const MCP_HOST_STYLE_VARIABLES = {
  "--color-background-primary": "--bg-card",
  "--color-background-secondary": "--bg-muted",
  "--color-background-tertiary": "--bg-desk",
  "--color-background-inverse": "--bg-primary",
  "--color-background-danger": "--bg-basic-red-subtle",
  "--color-background-success": "--bg-basic-green-subtle",
  "--color-background-warning": "--bg-basic-yellow-subtle",
  "--color-background-info": "--bg-basic-blue-subtle",
  "--color-background-disabled": "--bg-muted",
  "--color-text-primary": "--text-default",
  "--color-text-secondary": "--text-muted",
  "--color-text-tertiary": "--text-subtle",
  "--color-text-inverse": "--text-inverted-default",
  "--color-text-danger": "--text-danger",
  "--color-text-success": "--text-success",
  "--color-text-warning": "--text-warning",
  "--color-text-info": "--text-link",
  "--color-text-disabled": "--text-placeholder",
  "--color-border-primary": "--border-control",
  "--color-border-secondary": "--border-darker",
  "--color-border-tertiary": "--border-default",
  "--color-ring-primary": "--border-focus",
  "--font-sans": "--font-sans",
  "--font-mono": "--font-mono",
  "--font-weight-normal": "--weight-regular",
  "--font-weight-medium": "--weight-medium",
  "--font-weight-semibold": "--weight-strong",
  "--font-text-xs-size": "--type-ui-xs",
  "--font-text-sm-size": "--type-ui-sm",
  "--font-text-md-size": "--type-ui-md",
  "--font-text-lg-size": "--type-read-md",
  "--font-text-xs-line-height": "--leading-ui-xs",
  "--font-text-sm-line-height": "--leading-ui-sm",
  "--font-text-md-line-height": "--leading-ui-md",
  "--font-text-lg-line-height": "--leading-read-md",
  "--font-heading-sm-size": "--type-title-sm",
  "--font-heading-md-size": "--type-title-md",
  "--font-heading-lg-size": "--type-title-lg",
  "--font-heading-sm-line-height": "--leading-title-sm",
  "--font-heading-md-line-height": "--leading-title-md",
  "--font-heading-lg-line-height": "--leading-title-lg",
  "--border-radius-xs": "--radius-xs",
  "--border-radius-sm": "--radius-control",
  "--border-radius-md": "--radius-card-md",
  "--border-radius-lg": "--radius-dialog",
  "--border-radius-full": "--radius-full",
  "--shadow-sm": "--shadow-card",
  "--shadow-md": "--shadow-menu",
  "--shadow-lg": "--shadow-dialog"
} satisfies Partial<Record<McpUiStyleVariableKey, string | readonly string[]>>

/** The look of the page as it is now, for apps that want to fit in. */
export function computeHostStyleVariables(): McpUiStyles {
  // Without a DOM, as in a render on the server, there is no style to read.
  if (typeof document === "undefined") return {} as McpUiStyles
  const style = getComputedStyle(document.body)
  const values = Object.entries(MCP_HOST_STYLE_VARIABLES).map(([name, properties]) => {
    // An entry may be one token or a list of them. flat() makes a list of both, and the values
    // found are joined in order, so "a" and "b" give "a, b". A token that is not set reads as an
    // empty string and is left out.
    const value = [properties]
      .flat()
      .map((property) => style.getPropertyValue(property).trim())
      .filter(Boolean)
      .join(", ")
    return [name, value] as const
  })
  // A name is missing only when none of its tokens had a value.
  const missing = values.flatMap(([name, value]) => (value ? [] : [name]))
  if (missing.length > 0) {
    logFailure("CSS variables not found for MCP App host styles — mapping may be stale", {
      missing
    })
  }
  // Names without a value are left out instead of being sent as empty strings, so the result may
  // hold fewer names than the table.
  return Object.fromEntries(values.filter(([, value]) => value)) as McpUiStyles
}
