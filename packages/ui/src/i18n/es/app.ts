export const app = {
  name: "Tindra Dideviv",
};
