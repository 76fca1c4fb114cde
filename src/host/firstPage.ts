// #ifdef H5
// Nobody is signed in: the home page would only send on to the sign-in page. Starting there spares its download.
if (!localStorage.getItem('token') && /^#?\/?$/.test(location.hash))
  history.replaceState(null, '', '#/pages/Login')
// #endif
export {}
