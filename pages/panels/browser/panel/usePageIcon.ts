import { useEffect, useState } from "react"
import { browserPanelFavicon } from "#shared/desktop/links/index.ts"
import { browserModule, type BrowserState } from "#shared/desktop/modules/index.ts"
import { useOskaModule } from "../../dock/index.ts"

/** The page's icon as the panel can show it, or null. */
export function usePageIcon({ url, favicon }: BrowserState): string | null {
  const { rpc } = useOskaModule(browserModule)
  const [loaded, setLoaded] = useState<{ readonly icon: string; readonly picture: string | null }>()
  const icon = browserPanelFavicon(url, favicon)
  // Only the site counts: the address changes with each step in a page.
  const site = URL.parse(url)?.origin ?? ""
  useEffect(() => {
    if (icon === null) return undefined
    let isWanted = true
    rpc.command("LoadIcon", { pageUrl: site, icon }).then(
      (answer) => isWanted && setLoaded({ icon, picture: answer.ok ? answer.value : null }),
      () => {}
    )
    return () => void (isWanted = false)
  }, [rpc, icon, site])
  return loaded?.icon === icon ? loaded.picture : null
}
