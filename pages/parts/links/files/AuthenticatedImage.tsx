import type { ComponentProps } from "react"
import { useClientEnv } from "../../../service/account/index.ts"

type ImageSource = Pick<ComponentProps<"img">, "src" | "crossOrigin">

/** A picture that may lie with the workspace's file service. */
export function AuthenticatedImage({ src, alt = "", ...imageProps }: ComponentProps<"img">) {
  return <img {...imageProps} alt={alt} {...useAuthenticatedImageProps(src)} />
}

/** The file service gets the user's cookies, and nobody else. */
export function useAuthenticatedImageProps(src: string | undefined): ImageSource {
  const browserUrl = useClientEnv("ZIDOVA_BROWSER_URL")
  return isZidoVaBrowserUrl(src, browserUrl) ? { src, crossOrigin: "use-credentials" } : { src }
}

/** Whether an address is one of the workspace's file service. */
export function isZidoVaBrowserUrl(
  address: string | undefined,
  browserUrl: string | undefined
): boolean {
  const service = URL.parse(browserUrl ?? "")
  return service !== null && URL.parse(address ?? "")?.origin === service.origin
}
