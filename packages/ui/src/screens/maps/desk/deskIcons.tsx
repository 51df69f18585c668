/** The icons of the tools that every desk has. */
export const DESK_ICONS = {
  select: <path d="M6 3.5 18 13l-5.6.7L9.5 19z" />,
  hand: (
    <path d="M8 13V6.25a1.4 1.4 0 0 1 2.8 0V11M10.8 10.5V4.75a1.4 1.4 0 0 1 2.8 0v5.75M13.6 10.75V6a1.4 1.4 0 0 1 2.8 0v7.5c0 4-2 7-5.6 7-3 0-4.2-1.6-5.4-4.2l-1.6-3.4c-.7-1.6 1.2-2.6 2.2-1.2L8 14" />
  ),
  image: (
    <>
      <rect x="3.5" y="5" width="17" height="14" rx="1.5" />
      <circle cx="8.5" cy="9.5" r="1.5" />
      <path d="m4 17 5-4.5 3.5 3 3-2.5 4.5 4" />
    </>
  ),
  label: <path d="M5 7V4.5h14V7M12 4.5v15M9 19.5h6" />,
};
