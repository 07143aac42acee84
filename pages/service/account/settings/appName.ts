import { getLocaleCandidates } from "#shared/i18n/getLocaleCandidates.ts"
import type { AppSettings } from "./appSettings.ts"

const PRODUCT_NAME = "Oska"

/** What the organization calls the app in a language, else by the app's own name. */
export function getAppNameFromSetting({ value }: AppSettings["appName"], locale: string): string {
  if (value === null || typeof value === "string") return value?.trim() || PRODUCT_NAME
  const known = getLocaleCandidates(locale).find((candidate) => Object.hasOwn(value, candidate))
  return (known && value[known]?.trim()) || PRODUCT_NAME
}

/** Such as "Oska Work". */
export const getProductPageTitleFromAppNameSetting = (
  appName: AppSettings["appName"],
  productName: string,
  locale: string
): string => `${getAppNameFromSetting(appName, locale)} ${productName}`
