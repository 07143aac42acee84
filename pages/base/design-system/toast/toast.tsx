import { SivoToast, type SivoToastContent, type SivoToastVariant } from "./SivoToast.tsx"
import { toastPlatform } from "./toastPlatform.ts"

/** Long enough to read the toast, decide and reach its button. */
const ACTION_TOAST_DURATION_MS = 10_000

export interface SivoToastOptions {
  /** Names the toast for `toast.dismiss`. A second toast of the same name takes its place. */
  readonly id?: string
  /** Milliseconds; `Infinity` keeps the toast until it is dismissed. */
  readonly duration?: number
  readonly dismissible?: boolean
}

type ShowToast = (content: string | SivoToastContent, options?: SivoToastOptions) => string

/** Tells how something went. Returns the toast's id. */
export const toast = Object.assign(showAs("default"), {
  success: showAs("success"),
  error: showAs("error"),
  warning: showAs("warning"),
  info: showAs("info"),
  loading: showAs("loading"),
  /** All of them without an id. */
  dismiss: (id?: string): void => {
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
  const id = options?.id ?? crypto.randomUUID()
  const draw = () => (
    <SivoToast
      {...props}
      variant={props.variant ?? intent}
      isDismissible={options?.dismissible === true}
      close={() => toast.dismiss(id)}
    />
  )
  void toastPlatform.then((platform) => platform.custom(draw, { ...options, id }))
  return id
}

function toastProps(content: unknown): SivoToastContent {
  if (typeof content === "string") return { title: content }
  if (typeof content === "object" && content !== null) return content as SivoToastContent
  throw new TypeError("A toast takes a text or a record with a title")
}
