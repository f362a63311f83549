/** Public addresses, each with the path at which the local server answers in its place. */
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
