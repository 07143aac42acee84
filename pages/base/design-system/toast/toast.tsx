import { SivoToast, type SivoToastContent, type SivoToastVariant } from "./SivoToast.tsx"
import { toastPlatform, TOASTER_ID } from "./toastPlatform.ts"

/** Long enough to read the toast, decide and reach its button. */
const ACTION_TOAST_DURATION_MS = 10_000

export interface SivoToastOptions {
  /** Names the toast for `toast.dismiss`. A second toast of the same name takes its place. */
  readonly id?: string
  /** Milliseconds; `Infinity` keeps the toast until it is dismissed. */
  readonly duration?: number
  readonly dismissible?: boolean
  /** It has gone, and not by itself. */
  readonly onDismiss?: () => void
}

/**
 * What the platform calls them, by their names. A toast takes a moment to leave, and would take along whatever has come
 * under the same id meanwhile: the next one of that name gets another.
 */
const shownIds = new Map<string, string>()

type ShowToast = (content: string | SivoToastContent, options?: SivoToastOptions) => string

/** Tells how something went. Returns the toast's name. */
export const toast = Object.assign(showAs("default"), {
  success: showAs("success"),
  error: showAs("error"),
  warning: showAs("warning"),
  info: showAs("info"),
  loading: showAs("loading"),
  /** All of them without a name. */
  dismiss: (name?: string): void => {
    const id = name === undefined ? undefined : shownIds.get(name)
    if (name === undefined) shownIds.clear()
    else if (id === undefined) return
    else shownIds.delete(name)
    void toastPlatform.then((platform) => platform.dismiss(id))
  }
})

function showAs(intent: SivoToastVariant): ShowToast {
  return (content, options) => innerToast(content, options, intent)
}

function innerToast(
  content: string | SivoToastContent,
  callerOptions: SivoToastOptions | undefined,
  intent: SivoToastVariant
): string {
  const props = toastProps(content)
  const options = props.actions?.length
    ? {
        ...callerOptions,
        duration: callerOptions?.duration ?? ACTION_TOAST_DURATION_MS,
        dismissible: callerOptions?.dismissible ?? true
      }
    : callerOptions
  const name = options?.id ?? crypto.randomUUID()
  const id = shownIds.get(name) ?? crypto.randomUUID()
  shownIds.set(name, id)
  const forget = (): void => {
    if (shownIds.get(name) === id) shownIds.delete(name)
  }
  const onDismiss = (): void => {
    forget()
    options?.onDismiss?.()
  }
  const draw = () => (
    <SivoToast
      {...props}
      variant={props.variant ?? intent}
      isDismissible={options?.dismissible === true}
      close={() => toast.dismiss(name)}
    />
  )
  void toastPlatform.then((platform) =>
    platform.custom(draw, {
      ...options,
      id,
      toasterId: TOASTER_ID,
      onDismiss,
      onAutoClose: forget
    })
  )
  return name
}

function toastProps(content: unknown): SivoToastContent {
  if (typeof content === "string") return { title: content }
  if (typeof content === "object" && content !== null) return content as SivoToastContent
  throw new TypeError("A toast takes a text or a record with a title")
}
