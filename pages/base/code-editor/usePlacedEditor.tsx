import { useEffectEvent, useLayoutEffect, useRef, useState, type ReactNode } from "react"
import { useSivoThemeType } from "../design-system/index.ts"
import { showEditorTheme } from "./colours/highlighting.ts"
import type { EditorModule } from "./editor-module/loadEditorModule.ts"
import { EditorTypographyProbe } from "./typography/EditorTypographyProbe.tsx"
import { useEditorTypography, type EditorTypography } from "./typography/useEditorTypography.ts"
import "./code-editor.css"

interface PlacedEditor<T> {
  readonly placed: T | null
  /** For the editor's options, together with all others: a diff editor forgets its labels otherwise. */
  readonly typography: EditorTypography | null
  readonly place: ReactNode
}

/**
 * An editor as large as what is around it, in the page's theme. `create` draws it into the
 * element that it gets, once that can be seen.
 */
export function usePlacedEditor<T extends { readonly dispose: () => void }>(
  editorModule: EditorModule,
  create: (element: HTMLElement) => T
): PlacedEditor<T> {
  const element = useRef<HTMLDivElement>(null)
  const [placed, setPlaced] = useState<T | null>(null)
  const [typography, observeTypography] = useEditorTypography()
  const isMeasured = typography !== null
  const themeType = useSivoThemeType()
  const createNow = useEffectEvent(create)

  useLayoutEffect(() => showEditorTheme(editorModule, themeType), [editorModule, themeType])
  useLayoutEffect(() => {
    if (!element.current || !isMeasured) return undefined
    const created = createNow(element.current)
    setPlaced(created)
    return () => {
      setPlaced(null)
      created.dispose()
    }
  }, [isMeasured])

  const place = (
    <div data-sivo-code-editor className="relative size-full min-h-0 min-w-0" dir="ltr">
      <EditorTypographyProbe observeTypography={observeTypography} />
      <div ref={element} className="absolute inset-0" />
    </div>
  )
  return { placed, typography, place }
}
