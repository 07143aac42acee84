export const LIBRARIES_PATH = "/libraries"
/** No library has such an id, so this is none's page. */
export const NEW_CRAWLER_PATH = `${LIBRARIES_PATH}/crawlers/new`

export const getLibraryPath = (id: string): string => `${LIBRARIES_PATH}/${encodeURIComponent(id)}`
