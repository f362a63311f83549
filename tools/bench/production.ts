/** Import this first: Vue's compiler checks only once, while it loads, whether the build is for production. */
process.env.NODE_ENV = 'production'
