export const OGG_PAGE_HEADER_BYTES = 27
export const OPUS_HEAD_BYTES = 19
export const OPUS_HEAD_PRE_SKIP_OFFSET = 10
/** Positions count samples at this rate, whatever went in. */
export const OGG_OPUS_GRANULE_SAMPLE_RATE = 48_000
