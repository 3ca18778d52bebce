export const driveIcon = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="currentColor"
  stroke-width="2" stroke-linejoin="round"><path d="M9 3h6l7 12-3 5H5l-3-5zM9 3l7 12M12 8.2 5 20M8 15h14"/></svg>`;
