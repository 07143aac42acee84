import { useMemo, useState } from "react"
import { useSivoThemeType } from "../../base/design-system/index.ts"
import { useSandboxUrl } from "../../parts/live-app-host/index.ts"
import { choosePreview } from "../../parts/previews/index.ts"
import { useIsArmed } from "../../talk/asking/index.ts"
import { htmlFrameDocument } from "./htmlFrameDocument.ts"
import { HtmlPageFrame } from "./HtmlPageFrame.tsx"
import { HtmlSandboxProvider } from "./HtmlSandboxProvider.tsx"
import { PageScriptsBar } from "./PageScriptsBar.tsx"
import { usePageScriptsChoice, usePageVersion } from "./pageScriptsChoice.ts"
import { usePageKit } from "./usePageKit.ts"

/** The label of its host. Pages there have no storage, and none sees another. */
const SANDBOX_DOMAIN = "posted-pages"

export interface PostedPageProps {
  /** Whose page it is, and which: the path with the bot's or the project's folder. */
  readonly path: string
  readonly title: string
  readonly html: string
}

/** A page that a bot has written. Its scripts run once the user has allowed this very text. */
export function PostedPage(props: PostedPageProps) {
  const sandboxUrl = useSandboxUrl(SANDBOX_DOMAIN, undefined)
  // A service without a sandbox shows pages that stand still.
  if (sandboxUrl === undefined) return <StillPage {...props} />
  return (
    <HtmlSandboxProvider baseUrl={sandboxUrl}>
      <SandboxedPage {...props} />
    </HtmlSandboxProvider>
  )
}

function StillPage({ path, html }: PostedPageProps) {
  const preview = choosePreview(`${path}.html`)
  return preview?.reads === "text" ? <preview.Rendered path={path} text={html} /> : null
}

export function SandboxedPage({ path, title, html }: PostedPageProps) {
  const version = usePageVersion(html)
  const { isOn, turnOn } = usePageScriptsChoice(path, version)
  // Another text may take the place of what somebody has read, just before they press.
  const isArmed = useIsArmed(version ?? "")
  return (
    <div className="flex size-full flex-col">
      {!isOn && hasScripts(html) && <PageScriptsBar onTurnOn={() => isArmed && turnOn()} />}
      <div className="min-h-0 grow">
        <ShownPage key={String(isOn)} title={title} html={html} scripts={isOn} />
      </div>
    </div>
  )
}

/** Also in attributes, such as "onclick". */
const hasScripts = (html: string): boolean => /<script\b|\son\w+\s*=|javascript:/i.test(html)

interface ShownPageProps {
  readonly title: string
  readonly html: string
  readonly scripts: boolean
}

function ShownPage({ title, html, scripts }: ShownPageProps) {
  const theme = useSivoThemeType()
  const [firstTheme] = useState(theme)
  const kit = usePageKit(html)
  // Dark letters are the usual ones of a page: in the dark they would be lost.
  const knowsDark = kit !== "" || /color-scheme/i.test(html)
  // A page that runs would begin anew with another theme.
  const colorScheme = knowsDark ? (scripts ? firstTheme : theme) : "light"
  const page = useMemo(
    () => (kit === null ? null : htmlFrameDocument({ html, title, colorScheme, scripts, kit })),
    [html, title, colorScheme, scripts, kit]
  )
  return (
    <div data-theme={colorScheme} className="size-full bg-default">
      <HtmlPageFrame title={title} page={page} theme={colorScheme} />
    </div>
  )
}
