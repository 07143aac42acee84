import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"

/** A size as everywhere in the app, for places that know only the language. */
export const formatBytes = (bytes: number, locale: string): string =>
  formatByteSize(bytes, (value, options) => new Intl.NumberFormat(locale, options).format(value))
