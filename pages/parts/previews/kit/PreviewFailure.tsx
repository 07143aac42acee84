import { PreviewFallback, type PreviewFallbackProps } from "./PreviewFallback.tsx"

/** Stands where a file would be that can't be shown. */
export function PreviewFailure({ children, openOutside }: Omit<PreviewFallbackProps, "kind">) {
  return (
    <div className="flex size-full flex-col items-center justify-center gap-3 overflow-auto p-6 text-center">
      <PreviewFallback kind="failure" openOutside={openOutside}>
        {children}
      </PreviewFallback>
    </div>
  )
}
