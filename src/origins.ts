/** The public addresses that the local server replaces, by its paths. */
export const localServerPaths: Record<string, string> =
  import.meta.env.VITE_LOCAL_SERVER === 'on'
    ? {
        'https://api.qova.example': '',
        'https://www.qova.example': '/h5',
        'https://media.qova.example': '/media',
        'https://store.qova.example': '/store',
        'https://*.store.qova.example': '/store', // each bucket has a name in front
      }
    : {}
