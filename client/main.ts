document.querySelector("view-port")?.append("Kelvane");
